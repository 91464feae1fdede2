using System.Text;
using System.Text.Json;

namespace Magpie.Engine;

/// Moves values between objects and JSON by the names of their members, in two ways: strictly for what we author, leniently for what was saved.
public static class JsonMap
{
    /// Strict: "coins" fills Coins, coins or _coins; every fault is an error line that names its place, and the member keeps its value.
    /// Lenient: fields by their exact names; unknown ones are left out, because another version may have written them, and damaged text throws.
    public static void Fill(object target, string json, bool strict, string about = "") => new JsonReading(Encoding.UTF8.GetBytes(json), strict, about).Fill(target);

    /// All fields by their exact names, those of the base class first; [NotInFiles] ones stay out.
    public static string Write(object target) => JsonWriting.Write(target);
}

/// For a short class whose values may stand in a list, without their names: [3, 8].
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class InRowAttribute : Attribute;

/// For what a class works out or keeps for itself: no file gives it, no save holds it.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotInFilesAttribute : Attribute;

/// Hears when it is saved and loaded.
public interface ISaved
{
    void OnBeforeSerialize();
    void OnAfterDeserialize();
}

/// A piece of a file that is kept as it stands, to be read later by somebody who knows what it means.
public sealed class JsonPart
{
    readonly string about;
    readonly int line;

    internal JsonPart(byte[] text, string about, int line)
    {
        Text = text;
        this.about = about;
        this.line = line;
    }

    internal byte[] Text { get; }

    /// As an authored file: faults are reported with their place in it. Each value goes to the first target that has a member for it.
    public void Fill(params object[] targets) => new JsonReading(Text, strict: true, about, line).Fill(targets);

    /// As a save. False when it does not hold a T, as when a later version wrote it.
    public bool TryRead<T>(out T? value)
    {
        try
        {
            value = (T?)new JsonReading(Text, strict: false, about).Read(typeof(T));
            return true;
        }
        catch (Exception error) when (error is JsonFault or JsonException)
        {
            value = default;
            return false;
        }
    }

    public static JsonPart Of<T>(T value) => new(JsonWriting.Bytes(value, typeof(T)), "", 1);

    public override string ToString() => Encoding.UTF8.GetString(Text);
}
