using Magpie.Bench;

// Without a name, everything that needs no further word.
string[] names = args.Length > 0 ? [args[0]] : ["w1", "birds", "collision"];
foreach (string name in names)
    switch (name)
    {
        case "w1": Objects.Run(); break;
        case "birds": Birds.Run(); break;
        case "collision": Collisions.Run(); break;
        default:
            Console.Error.WriteLine($"There is no workload \"{name}\". Known: w1, birds, collision");
            return 1;
    }
return 0;
