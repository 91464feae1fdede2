namespace Magpie.Items;

/// How a rarity is named and coloured.
public sealed class RarityData
{
    readonly Rarity rarity;
    readonly string name = "";
    readonly Color mainColor = Color.White;
    readonly Color textColor = Color.Clear;
    readonly Color patternColor = new(1, 1, 1, .15f);
    readonly Color titleBackgroundColor = new(.3962264f, .3962264f, .3962264f);
    readonly Color statBackgroundColor = new(.3962264f, .3962264f, .3962264f);
    readonly Color iconBackgroundColor = new(.553f, .553f, .553f, .45490196f);
    readonly bool hasGlow = true;

    public Rarity Rarity => rarity;
    public string Name => name;
    public Color MainColor => mainColor;
    public Color TextColor => textColor;
    public Color PatternColor => patternColor;
    public Color TitleBackgroundColor => titleBackgroundColor;
    public Color StatBackgroundColor => statBackgroundColor;
    public Color IconBackgroundColor => iconBackgroundColor;
    public bool HasGlow => hasGlow;
}

/// How a kind of item is named and coloured.
public sealed class CategoryData
{
    readonly string name = "";
    readonly Sprite? icon;
    readonly Color mainColor = Color.Clear;

    public string Name => name;
    public Sprite? Icon => icon;
    public Color MainColor => mainColor;
}
