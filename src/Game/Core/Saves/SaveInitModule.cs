namespace Magpie.Core;

/// Brings up the saves. Its two texts open every player's files: they must never change.
[Is("saves")]
public sealed class SaveInitModule : InitModule
{
    readonly string salt = "";
    readonly string password = "";

    public override string ModuleName => "Save Controller";

    public override void CreateComponent() => SaveLoadManager.Initialize(password, salt);
}
