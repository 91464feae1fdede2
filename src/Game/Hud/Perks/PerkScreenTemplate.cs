using Magpie.Core;
using Magpie.Services;

namespace Magpie.Hud;

static class PerkScreenTemplate
{
    const int Cards = 3;
    const float Width = 980, CardHeight = 330;

    public static void Build(RectNode page)
    {
        var screen = page.Child("Perk Screen").Fill();
        var group = screen.Add(new CanvasGroup());
        var focus = screen.Add(new FocusArea());
        var dimmer = screen.Dimmer().Node.Add(new CanvasGroup());

        var panel = screen.Child("Panel");
        panel.Size = new(Width, 1560);
        panel.Add(new ColumnLayout { Spacing = Style.Gap, Align = TextAlign.Center });
        Heading(panel, "LevelUpTitle", "LEVEL UP", Style.Heading, 76).FaceColor = new(1, .85f, .25f);
        Heading(panel, "Title", "Pick a perk", Style.Title, 110);
        var cards = new PerkSelectionCardUI[Cards];
        for (int i = 0; i < Cards; i++) cards[i] = Card(panel, $"Card {i + 1}");
        var reroll = Reroll(panel);

        screen.Add(new PerkSelectionUI
        {
            canvasGroup = group, dimmerCanvasGroup = dimmer, panel = panel, cards = cards, focus = focus, rerollRvButton = reroll, rerollGroup = reroll.Node.Add(new CanvasGroup()),
        });
    }

    static Label Heading(RectNode panel, string name, string text, float size, float height)
    {
        var label = panel.Text(name, text, size);
        label.Rect.Hang(new(.5f), default, new(Width, height));
        return label;
    }

    /// The icon on the left, the words beside it, the stars below them.
    static PerkSelectionCardUI Card(RectNode panel, string name)
    {
        const float picture = 236, left = 28 + picture + 22, right = 28;
        var button = panel.Button(name, new(Width, CardHeight), Tone.White);
        var face = button.Face();
        var plate = face.Get<Image>()!;

        var pattern = face.Picture("Pattern", "sign/perk", new(300, 300));
        pattern.Rect.Hang(new(1, .5f), new(-20, 8), new(300, 300));

        var frame = Block(face, "Icon Background");
        frame.Rect.Hang(new(0, .5f), new(28, 8), new(picture, 266));
        var icon = frame.Rect.Picture("Icon", null, new(224, 224));

        var titlePlate = Block(face, "Title Background");
        Across(titlePlate.Rect, 30, 80);
        var title = titlePlate.Rect.Text("Title", "", 54);
        title.Align = TextAlign.Left;
        title.Rect.Fill(new(26, 230, 4, 8));
        var rarity = titlePlate.Rect.Text("Rarity", "", Style.Small);
        rarity.Align = TextAlign.Right;
        rarity.Rect.Fill(new(440, 26, 4, 8));

        var statPlate = Block(face, "Stat Background");
        Across(statPlate.Rect, 122, 112);
        var stat = statPlate.Rect.Text("Stat", "", 40, "Text");
        (stat.Wrap, stat.Align) = (true, TextAlign.Left);
        stat.Rect.Fill(new(26, 26, 6, 8));
        var sign = statPlate.Rect.Picture("Description Icon", null, new(72, 72));
        sign.Rect.Hang(new(1, .5f), new(-16, 0), new(72, 72));

        var stars = PerkStars.Build(face, 52);
        ((RectNode)face.Find("Stars")!).Hang(new(0, 0), new(left, 36), new(52 * PerkStars.MaxStarSlots, 52));

        var recommended = face.Pill("Recommended", new(300, 66), Tone.Yellow);
        recommended.Hang(new(1, 0), new(-right, 29), new(300, 66));
        var word = recommended.Text("Text", "Suits you", 38, "Display");
        word.Outline = .12f;
        word.Rect.Fill(new(20, 20, 4, 10));

        return button.Node.Add(new PerkSelectionCardUI
        {
            button = button, backgroundImage = plate, backgroundPatternImage = pattern, iconBackgroundImage = frame, iconImage = icon,
            titleBackgroundImage = titlePlate, titleText = title, rarityText = rarity, statBackgroundImage = statPlate, statText = stat, descriptionIconImage = sign,
            stars = stars, recommendedRoot = recommended,
        });

        static Image Block(RectNode parent, string name) => parent.Child(name).Add(new Image { Sprite = "bar/fill", Kind = ImageKind.Sliced, TakesInput = false });

        static void Across(RectNode rect, float top, float height)
        {
            (rect.AnchorMin, rect.AnchorMax) = (new(0, 1), new(1, 1));
            (rect.OffsetMin, rect.OffsetMax) = (new(left, -top - height), new(-right, -top));
        }
    }

    static RewardedVideoButton Reroll(RectNode panel)
    {
        // Its place stays when it is gone, so that the cards don't move.
        var place = panel.Child("Reroll Place");
        place.Size = new(600, 160);
        var (reroll, title) = place.VideoButton("Reroll RV Button", place.Size, Tone.Purple);
        (title.Text, title.FontSize) = ("Reroll", Style.Button);
        title.Rect.Fill(new(150, 30, 18, 70));
        var words = (RectNode)title.Node.Parent!;
        words.Text("Subtitle Text", "1 Epic guaranteed", Style.Small).Rect.Fill(new(150, 30, 82, 30));
        return reroll;
    }
}
