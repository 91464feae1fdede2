using Magpie.Core;

namespace Magpie.Tutorial;

/// Words with an arrow that bob over a thing of the world.
public sealed class TutorialLabelBehaviour : Component
{
    const int HudSortOrder = 100;

    // Set by the template.
    public required Label label { get; init; }

    Node? _parentTransform;
    Vector3 _offset;

    public void Activate(string text, Node parent, Vector3 offset)
    {
        (label.Text, _parentTransform, _offset) = (text, parent, offset);
        Node.Active = true;
        Follow();
    }

    public void Disable() => Node.Active = false;

    protected override void OnLateFrame() => Follow();

    /// Whoever is gone needs no words.
    void Follow()
    {
        if (_parentTransform.Exists()) Node.Position = _parentTransform.Position + _offset;
        else Disable();
    }

    [Template("tutorial/label")]
    static Node Build()
    {
        var root = new Node("Tutorial Label");
        var bobbing = root.Child("Bobbing");
        bobbing.Add(new Animator { Controller = "world label", MovesNode = true });
        var canvas = WorldCanvas.Add(bobbing.Child("Holder", new(0, .5f, .4f)), new(700, 130));
        canvas.Get<Canvas>()!.Order = HudSortOrder;
        var text = canvas.Text("Text", "", 62);
        (text.Outline, text.Color) = (.25f, Style.Gold);
        text.Rect.Hang(new(.5f, 1), default, new(700, 80));
        var arrow = canvas.Picture("Arrow", "sign/down", new(66, 66));
        (arrow.Color, arrow.Outline, arrow.OutlineColor) = (Style.Gold, 5, Style.Ink);
        arrow.Rect.Hang(new(.5f, 0), new(0, -16), arrow.Rect.Size);
        root.Add(new TutorialLabelBehaviour { label = text });
        return root;
    }
}
