namespace Magpie.Enemies;

/// An enemy on the map that is not there yet: nobody sees it or runs into it.
sealed class HiddenEnemy
{
    // Just what was there before comes back, or sleeping parts would wake.
    readonly List<Node> parts = [];
    readonly List<Collider> colliders = [];

    public HiddenEnemy(BaseEnemyBehavior enemy)
    {
        Enemy = enemy;
        foreach (var child in enemy.Node.Children)
            if (child.Active) parts.Add(child);
        enemy.Node.GetInChildren(colliders);
        colliders.RemoveAll(c => !c.Enabled);
        foreach (var part in parts) part.Active = false;
        foreach (var collider in colliders) collider.Enabled = false;
    }

    public BaseEnemyBehavior Enemy { get; }

    public void Show()
    {
        foreach (var part in parts) part.Active = true;
        foreach (var collider in colliders) collider.Enabled = true;
    }
}
