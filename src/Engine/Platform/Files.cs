namespace Magpie.Engine;

/// The folder for what is kept from start to start.
public static class Files
{
    public static string Data => LoopState.Now.Options.Data ?? "";
    /// Puts new content in a file's place so that a kill at any moment leaves the old or the new one whole.
    public static void Replace(string path, ReadOnlySpan<byte> bytes) { }
}

/// Single values by name, written at once.
public static class Store
{
    public static string Get(string key, string fallback) => fallback;
    public static void Set(string key, string value) { }
}
