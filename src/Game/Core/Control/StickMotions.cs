namespace Magpie.Core;

/// Shows how the stick is led: its children "Pointer" and "Handle" go round.
static class StickMotions
{
    [Controller("stick hint")]
    static AnimController Hint()
    {
        var stick = new AnimController("stick hint");
        stick.Layer("Base Layer").State("Hint", "stick/Hint");
        return stick;
    }
}
