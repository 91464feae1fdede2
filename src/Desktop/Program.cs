using Magpie.Desktop;

LogFile? log = null;
try
{
    var options = StartOptions.Read(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(StartOptions.Help);
        return 0;
    }
    if (!Directory.Exists(Pack.ContentFolder)) throw new StartException($"The game's pictures, sounds and maps are missing in {Pack.ContentFolder}; building it anew brings them back.");
    WarmUp.Begin();
    if (options.Command != "")
    {
        log = new(null);
        return options.Command == "look" ? Look.Run(options) : Rehearsal.Run(options, log);
    }
    string data = options.Data ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Magpie");
    using var held = SaveLock.Take(data);
    log = new(data);
    return Play.Run(options, data);
}
catch (StartException trouble)
{
    return Say(trouble.Message);
}
catch (Exception fault)
{
    log?.WriteFault(fault);
    return Say($"Magpie had to stop because of a fault in the game{(log?.FilePath is { } path ? $"; {path} tells more" : "")}.");
}
finally
{
    log?.Dispose();
}

static int Say(string sentence)
{
    LogFile.Say(sentence);
    return 1;
}
