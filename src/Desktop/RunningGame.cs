using Magpie.Core;
using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Magpie.Desktop;

/// The game with its window and devices, frame by frame.
sealed unsafe class RunningGame : IDisposable
{
    readonly GameWindow window;
    readonly Hands hands;

    public RunningGame(GameWindow window, ulong seed, string? data, Func<DateTimeOffset>? clock)
    {
        this.window = window;
        hands = new(window);
        Loop.Start(new() { Seed = seed, Data = data, Clock = clock, Screen = window.Size, Renderer = window.Renderer, Device = new Machine(window, hands) });
        StartUp.Begin();
    }

    /// The player closed the window, or the system asks the program to end.
    public bool IsOver { get; private set; }
    public bool IsMinimised { get; private set; }

    public void Frame(float seconds)
    {
        TakeEvents();
        if (IsOver || IsMinimised) return;
        Screen.Resize(window.Size);
        Loop.Frame(seconds);
        if (Input.Pressed(KeyCode.F3)) DebugLines.On = !DebugLines.On;
    }

    /// Nobody looks: the game stands still and costs nothing.
    public void SleepWhileMinimised()
    {
        while (IsMinimised && !IsOver)
        {
            SDL_WaitEvent(null);
            TakeEvents();
        }
    }

    void TakeEvents()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
            switch (e.Type)
            {
                case SDL_EVENT_QUIT: IsOver = true; break;
                case SDL_EVENT_WINDOW_MINIMIZED or SDL_EVENT_WINDOW_HIDDEN: Minimise(true); break;
                case SDL_EVENT_WINDOW_RESTORED or SDL_EVENT_WINDOW_MAXIMIZED or SDL_EVENT_WINDOW_SHOWN: Minimise(false); break;
                case SDL_EVENT_WINDOW_FOCUS_GAINED: Platform.NoteFocus(); break;
                default: hands.Take(e); break;
            }
    }

    void Minimise(bool minimised)
    {
        if (IsMinimised == minimised) return;
        IsMinimised = minimised;
        Platform.NotePause(minimised);
    }

    public void Dispose()
    {
        Loop.End();
        hands.Dispose();
    }
}
