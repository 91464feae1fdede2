using System.Diagnostics;
using Magpie.Core;
using Magpie.Home;
using Magpie.Tutorial;

namespace Magpie.Bench;

/// How long the pages of the nest take to open, for the first time and later: all that happens until the frame is ready to be drawn.
static class Nest
{
    sealed class Blind : IRenderer
    {
        public void Draw(in RenderFrame frame) { }
    }

    public static void Run()
    {
        string data = Directory.CreateTempSubdirectory("magpie-bench-").FullName;
        Loop.Start(new LoopOptions { Data = data, Renderer = new Blind() });
        StartUp.Begin();
        Loop.Until(() => SaveLoadManager.Instance != null && Scenes.Current.Name != "", 20);
        Loop.Play(1);
        SaveLoadManager.Instance!.world.DebugSetProgress(1, 1500, 3);
        foreach (var id in Enum.GetValues<TutorialID>()) SaveLoadManager.Instance.world.CompleteTutorial(id);
        Scenes.Load("Menu");
        Loop.Play(5);
        foreach (var tab in (MainTab[])[MainTab.Store, MainTab.Loadout, MainTab.Contract, MainTab.Home])
        {
            double first = Open(tab);
            var later = Enumerable.Range(0, 20).Select(_ => Open(tab)).Order().ToArray();
            Console.WriteLine($"RESULT nest page={tab} first_ms={first:0.0} later_ms={later[10]:0.0} worst_ms={later[^1]:0.0}");
        }
        Loop.End();
        Directory.Delete(data, recursive: true);
    }

    static double Open(MainTab tab)
    {
        MainTabBar.Instance!.SwitchTo(tab == MainTab.Home ? MainTab.Store : MainTab.Home);
        Loop.Play(.5f);
        long began = Stopwatch.GetTimestamp();
        MainTabBar.Instance.SwitchTo(tab);
        Loop.Frame(1 / 60f);
        double taken = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        Loop.Play(.5f);
        return taken;
    }
}
