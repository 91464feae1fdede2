namespace Magpie.Items;

/// The way to every item of the game: Item.DB.
public static class Item
{
    public static ItemDatabase? DB { get; private set; }

    /// Once per program, after the saves are loaded: items find their saved state here.
    public static void Initialize(ItemDatabase db)
    {
        DB = db;
        db.Init();
    }
}
