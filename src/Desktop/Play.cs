using Magpie.Core;
using SDL;
using System.Diagnostics;
using static SDL.SDL3;

namespace Magpie.Desktop;

/// The game in its window, until the player closes it.
static unsafe class Play
{
    public static int Run()
    {
        using var window = GameWindow.Open();
        using var hands = new Hands(window);
        Loop.Start(new() { Screen = window.Size, Renderer = new GlRenderer(window.Gl), Clock = () => DateTimeOffset.Now });
        StartUp.Begin();
        long last = Stopwatch.GetTimestamp();
        while (TakeEvents(window, hands))
        {
            long now = Stopwatch.GetTimestamp();
            Loop.Frame((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            window.Show();
        }
        Loop.End();
        return 0;
    }

    static bool TakeEvents(GameWindow window, Hands hands)
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            if (e.Type == SDL_EventType.SDL_EVENT_QUIT) return false;
            hands.Take(e);
        }
        Screen.Resize(window.Size);
        return true;
    }
}
