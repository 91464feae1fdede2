using Magpie.Core;
using Magpie.GameTests;
using Magpie.Run;

namespace Magpie.Bench;

/// The whole game by a scripted player, from the first start on: how runs end, what they bring, and what is bought with it. So many runs last as long as the table is.
static class WholeGame
{
    public static void Run(int runs, ulong seed)
    {
        string data = Directory.CreateTempSubdirectory("magpie-bench-").FullName;
        Loop.Start(new() { Seed = seed, Data = data });
        StartUp.Begin();
        Console.WriteLine(" run  won  island     s  chests  loot   goal  coins  bought");
        var game = new LongGame { Greed = 6 };
        game.Landed += (flight, number) => Console.WriteLine($"{number,4} {game.Flights.Count(f => f.Won),4}  {flight.Map}{(flight.Won ? "    " : " X  ")}{flight.Seconds,3:0} {flight.Chests,7} {flight.Loot,5} {LevelController.GetWorldExtractionProgress(),6:0%} {flight.Coins,6}  {string.Join(", ", flight.Bought)}");
        game.Play(runs);
        foreach (var line in Log.Lines.Where(l => l.Level == LogLevel.Error)) Console.WriteLine("ERROR " + line.Text);
        Loop.End();
        Directory.Delete(data, recursive: true);
    }
}
