using System.Reflection;
using System.Runtime.Loader;

namespace Magpie.Engine;

/// The classes of the game and its engine, for whoever looks for marked ones.
sealed class OwnTypes
{
    readonly HashSet<Assembly> read = [];

    /// Those of the assemblies that have been loaded since the last call.
    public IEnumerable<Type> ReadNew()
    {
        // Only what belongs to this engine: tests load a second copy of the game beside it.
        foreach (var assembly in AssemblyLoadContext.GetLoadContext(typeof(OwnTypes).Assembly)!.Assemblies)
        {
            if (assembly.GetName().Name?.StartsWith("Magpie") != true || !read.Add(assembly)) continue;
            foreach (var type in assembly.GetTypes()) yield return type;
        }
    }
}
