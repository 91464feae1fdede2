namespace Magpie.Desktop;

/// Writes warnings and errors where a player can find them, and never much of it.
sealed class LogFile : IDisposable
{
    const int Most = 500_000, Repeats = 3;

    readonly Lock door = new();
    readonly Dictionary<string, int> seen = [];
    readonly StreamWriter? file;
    long written;

    /// Without a folder, lines go to the terminal only.
    public LogFile(string? folder)
    {
        if (folder != null)
        {
            FilePath = Path.Combine(folder, "magpie.log");
            file = Open(FilePath);
        }
        Log.Written = Write;
    }

    public string? FilePath { get; }
    public int Errors { get; private set; }

    /// The log of the last starts is kept until it is long, then it makes room.
    static StreamWriter? Open(string path)
    {
        try
        {
            if (new FileInfo(path) is { Exists: true, Length: > Most }) File.Move(path, path + ".old", overwrite: true);
            return new(path, append: true) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Say($"The log can't be written to {path}: {error.Message}");
            return null;
        }
    }

    /// Called from any thread.
    void Write(LogLine line)
    {
        if (line.Level == LogLevel.Info) return;
        lock (door)
        {
            if (line.Level == LogLevel.Error) Errors++;
            if (written > Most) return;
            // What goes wrong in every frame would fill the disk within the hour.
            int times = seen[line.Text] = seen.GetValueOrDefault(line.Text) + 1;
            if (times > Repeats) return;
            string text = times < Repeats ? line.ToString() : $"{line} (again and again)";
            written += text.Length;
            Say(text);
            Keep(text);
        }
    }

    /// What ends the program. The player gets a sentence, so the details stand in the file, where there is one.
    public void WriteFault(Exception fault)
    {
        lock (door)
        {
            if (file == null) Say(fault.ToString());
            else Keep($"The program ended: {fault}");
        }
    }

    /// To the terminal, or wherever that was redirected to: a full disk there is no reason to stop either.
    public static void Say(string text)
    {
        try
        {
            Console.Error.WriteLine(text);
        }
        catch (IOException)
        {
            // Nobody can be told.
        }
    }

    void Keep(string text)
    {
        try
        {
            file?.WriteLine($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {text}");
        }
        catch (IOException)
        {
            written = Most + 1;     // the disk is full: a log is no reason to stop
        }
    }

    public void Dispose()
    {
        Log.Written = null;
        try
        {
            file?.Dispose();
        }
        catch (IOException)
        {
            // The last lines found no room.
        }
    }
}
