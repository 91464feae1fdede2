using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Magpie.Engine;

/// A value of a class as files know it.
sealed class JsonMember(string key, Type type, Func<object, object?> get, Action<object, object?> set)
{
    public string Key => key;
    public Type Type => type;
    public object? Get(object owner) => get(owner);
    public void Set(object owner, object? value) => set(owner, value);
}

/// What of a class stands in files, found once.
sealed class JsonMembers
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<(Type, bool), JsonMembers> all = new();

    readonly Dictionary<string, JsonMember> byKey = [];

    JsonMembers(IEnumerable<JsonMember> members)
    {
        // The nearer class comes first: what it hides stays hidden.
        foreach (var member in members) byKey.TryAdd(member.Key, member);
        InOrder = [.. byKey.Values];
    }

    public IReadOnlyList<JsonMember> InOrder { get; }
    public IEnumerable<string> Keys => byKey.Keys;
    public JsonMember? Find(string key) => byKey.GetValueOrDefault(key);

    public static JsonMembers Of(Type type, bool authored) =>
        all.GetOrAdd((type, authored), static t => new(t.Item2 ? Authored(t.Item1) : Saved(t.Item1)));

    /// Fields alone, base class first, under their own names.
    static IEnumerable<JsonMember> Saved(Type type) => Classes(type).Reverse().SelectMany(FieldsOf).Where(f => !f.IsDefined(typeof(CompilerGeneratedAttribute)))
        .Select(f => FieldMember(f.Name, f));

    /// Whatever can be set, under the name without underscore and with a small first letter.
    static IEnumerable<JsonMember> Authored(Type type)
    {
        foreach (var part in Classes(type))
        {
            var setters = part.GetProperties(Own).Where(p => (p.CanWrite || p.IsDefined(typeof(NotInFilesAttribute))) && p.GetIndexParameters().Length == 0).ToArray();
            foreach (var property in setters.Where(p => !p.IsDefined(typeof(NotInFilesAttribute))))
                yield return new(KeyOf(property.Name), property.PropertyType, property.CanRead ? property.GetValue : _ => null,
                    (owner, value) => property.SetValue(owner, value, BindingFlags.DoNotWrapExceptions, null, null, null));
            foreach (var field in FieldsOf(part))
            {
                // Behind a property without a setter stands a field of its own, as "<Coins>k__BackingField".
                bool hidden = field.IsDefined(typeof(CompilerGeneratedAttribute));
                if (hidden && (field.Name[0] != '<' || setters.Any(p => field.Name.StartsWith($"<{p.Name}>")))) continue;
                yield return FieldMember(KeyOf(hidden ? field.Name[1..field.Name.IndexOf('>')] : field.Name), field);
            }
        }
    }

    static JsonMember FieldMember(string key, FieldInfo field) => new(key, field.FieldType, field.GetValue, field.SetValue);

    static IEnumerable<FieldInfo> FieldsOf(Type part) =>
        part.GetFields(Own).Where(f => !f.IsDefined(typeof(NotInFilesAttribute)) && !typeof(Delegate).IsAssignableFrom(f.FieldType)).OrderBy(f => f.MetadataToken);

    /// Only our own classes: what a list or an engine object keeps inside is nobody's business.
    static IEnumerable<Type> Classes(Type type)
    {
        for (Type? part = type; part != null && part != typeof(Asset) && part != typeof(Component) && part.Assembly != typeof(object).Assembly; part = part.BaseType)
            yield return part;
    }

    static string KeyOf(string name)
    {
        name = name.TrimStart('_');
        return char.ToLowerInvariant(name[0]) + name[1..];
    }
}
