using Magpie.Enemies;

namespace Magpie.Player;

/// Finds whom an explosion or a fire reaches, and where it throws them.
static class Blast
{
    static readonly Collider[] found = new Collider[128];

    /// Over the ground. Somebody right in the middle flies ahead.
    public static Vector3 Away(Vector3 center, Vector3 victim) => Calc.Unit(Calc.Flat(victim - center)) is var way && way == default ? Vector3.UnitZ : way;

    /// A copy, because each kill takes somebody out of the list. The unlisted are those who stand there without being known to the director.
    public static List<BaseEnemyBehavior> EnemiesWithin(Vector3 center, float radius, bool alsoUnlisted)
    {
        var victims = new List<BaseEnemyBehavior>();
        foreach (var enemy in EnemyDirector.Instance.OrNull()?.ActiveEnemies ?? []) Add(enemy);
        if (!alsoUnlisted) return victims;
        int count = Physics.Overlap(center, radius, LayerMask.All, found);
        for (int i = 0; i < count; i++) Add(found[i].Node.GetInParents<BaseEnemyBehavior>());
        return victims;

        void Add(BaseEnemyBehavior? enemy)
        {
            if (enemy.IsAlive() && enemy.Node.ActiveInTree && Vector3.Distance(enemy.Node.Position, center) <= radius && !victims.Contains(enemy)) victims.Add(enemy);
        }
    }
}
