namespace Magpie.Enemies;

/// Not built yet: hands out what is known of each kind of enemy. Until then nothing is known of any.
public sealed class EnemyController : Component
{
    static EnemyController? _instance;

    public EnemiesDatabase? database { get; init; }
    public static EnemiesDatabase? Database => _instance.OrNull()?.database;

    internal static void ResetProgram() => _instance = null;

    public void Init() => _instance = this;
}

/// Not built yet: all kinds of enemies.
public sealed class EnemiesDatabase : Asset
{
    public EnemyData GetEnemyData(EnemyType type) => new();
}

/// Not built yet: one kind of enemy.
public sealed class EnemyData;

public enum EnemyTier { Regular = 0, Elite = 1, Boss = 2 }
