using Magpie.Core;

// Plays with a data folder and earns a coin in every frame, until somebody ends it the hard way.
// Its first line says what it found: launches, coins and errors. The second one comes when there is more on the disk.
Loop.Start(new LoopOptions { Data = args[0] });
StartUp.Begin();
Loop.Play(.05f);
var saves = SaveLoadManager.Instance!;
int coins = saves.player.ConsumePendingHomeCoins();
saves.player.AddPendingHomeCoins(coins);
Console.WriteLine($"{saves.world.LaunchCount} {coins} {Log.Lines.Count(l => l.Level == LogLevel.Error)}");

saves.player.AddPendingHomeCoins(1);
Loop.Frame(1 / 60f);
Console.WriteLine("saved");
for (long end = Environment.TickCount64 + 20_000; Environment.TickCount64 < end;)
{
    saves.player.AddPendingHomeCoins(1);
    Loop.Frame(1 / 60f);
}
