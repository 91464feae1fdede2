using Magpie.Core;

namespace Magpie.Enemies;

/// Keeps the enemies of new groups, and the bullets of all, for the next ones.
public sealed class EnemyPoolManager : Component
{
    static EnemyPoolManager? _instance;
    public static EnemyPoolManager? Instance => _instance.OrNull();

    readonly Dictionary<EnemyType, ObjectPool<BaseEnemyBehavior>> _pools = [];
    PoolByTemplate<EnemyBulletBehavior>? _bullets;

    protected override void OnCreate()
    {
        if (_instance.Exists()) Node.Destroy();
        else _instance = this;
        _bullets = new(Node);
    }

    /// Switched on, and marked for the way back.
    public BaseEnemyBehavior? GetEnemy(EnemyType type)
    {
        if (!_pools.TryGetValue(type, out var pool))
        {
            if (EnemyController.Database?.GetEnemyData(type).EnemyTemplate is not { } template) return null;
            _pools[type] = pool = ObjectPoolUtil.CreateBasicPool<BaseEnemyBehavior>(template, Node);
        }
        var enemy = pool.Get();
        enemy.IsDynamicallySpawned = true;
        return enemy;
    }

    public void ReturnEnemy(BaseEnemyBehavior enemy)
    {
        if (_pools.TryGetValue(enemy.EnemyType, out var pool)) pool.Release(enemy);
        else enemy.Node.Destroy();
    }

    /// It finds its own way back when it has hit something. Outside a run it is a new one each time.
    public static EnemyBulletBehavior TakeBullet(Template template, Vector3 position, Quaternion rotation)
    {
        var bullet = Instance?._bullets?.Get(template, position) ?? template.Spawn(position).Get<EnemyBulletBehavior>()!;
        bullet.Node.Rotation = rotation;
        return bullet;
    }
}
