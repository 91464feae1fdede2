namespace Magpie.Engine;

/// A configuration that is authored in a file, shared by all and never written to.
public class Asset
{
    /// The file's name without folder and ending.
    public string Name { get; internal set; } = "";
}

/// Finds configuration assets by their path below "content".
public static class Assets
{
    /// None when missing, which is warned of once.
    public static T? Load<T>(string path) where T : Asset => null;
    /// Everything below a folder.
    public static IReadOnlyList<T> All<T>(string folder) where T : Asset => [];
    /// Puts an asset in a file's place, or takes it away, for tests.
    public static void Put(string path, Asset asset) { }
    public static void Remove(string path) { }
}

/// Moves values between objects and JSON by the names of their members.
public static class JsonMap
{
    public static void Fill(object target, string json, bool strict) { }
    public static string Write(object target) => "{}";
}
