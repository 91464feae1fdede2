namespace Magpie.Desktop;

/// The game in its window, until the player closes it.
static class Play
{
    public static int Run(StartOptions options, string data)
    {
        using var window = GameWindow.Open();
        using var game = new RunningGame(window, options.Seed ?? (ulong)Random.Shared.NextInt64(), data, () => DateTimeOffset.Now);
        window.ShowFace("hero/Pica");
        var pace = new Pace();
        while (!game.IsOver)
        {
            game.Frame(pace.Next(Platform.FrameRate, window.RefreshRate));
            if (Platform.GaveUp is { } why) throw new StartException(why);
            if (!game.IsMinimised)
            {
                window.Show();
                continue;
            }
            game.SleepWhileMinimised();
            pace.Restart();
        }
        return 0;
    }
}
