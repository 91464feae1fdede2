namespace Magpie.Core;

/// Which services the program has, in the order in which they come up.
public sealed class ProjectInitSettings : Asset
{
    readonly InitModule?[] modules = [];

    public IReadOnlyList<InitModule?> Modules => modules;

    public void Init(Initializer initializer)
    {
        foreach (var module in modules) module?.CreateComponent();
    }

    public T? GetModule<T>() where T : InitModule => modules.OfType<T>().FirstOrDefault();
}

/// Brings up one service.
public abstract class InitModule : Asset
{
    public abstract string ModuleName { get; }
    public abstract void CreateComponent();
}
