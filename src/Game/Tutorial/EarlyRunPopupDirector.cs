namespace Magpie.Tutorial;

/// Not built yet: tells newcomers what is about to happen.
public static class EarlyRunPopupDirector
{
    public static void ShowExtractionOpensSoonWarning() { }
}
