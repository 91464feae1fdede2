using Magpie.Core;

namespace Magpie.Home;

/// Builds the first page of the nest.
static class HomePage
{
    public static void Build(RectNode canvas)
    {
        var page = canvas.Child("Home Page").Fill();
        page.Add(new FocusArea());
        var safe = page.Child("Safe Area").Fill();

        var play = safe.Button("Btn_Play", new(560, 190), Tone.Yellow, "Play", "sign/play");
        play.Rect.Hang(new(.5f, 0), new(0, 236), play.Rect.Size);

        page.Add(new HomeTabUI { _safeAreaRectTransform = safe, _tapToPlayButton = play });
    }
}
