using Magpie.Bench;

(string Name, Action Run)[] workloads =
[
    ("start", Start.Run),
    ("w1", Objects.Run),
    ("birds", Birds.Run),
    ("collision", Collisions.Run),
    ("props", Props.Run),
    ("ui", Page.Run),
];

// Without a name, everything that needs no further word.
var chosen = args.Length == 0 ? workloads : Array.FindAll(workloads, w => w.Name == args[0]);
if (chosen.Length == 0)
{
    Console.Error.WriteLine($"There is no workload \"{args[0]}\". Known: {string.Join(", ", workloads.Select(w => w.Name))}");
    return 1;
}
foreach (var workload in chosen) workload.Run();
return 0;
