namespace Magpie.Tutorial;

/// Labels in the world bob up and down. For an animator on the label's own node, with MovesNode.
static class LabelMotions
{
    [Controller("world label")]
    static AnimController Label()
    {
        var label = new AnimController("world label");
        label.Layer("Base Layer").State("Bob", "label/Bob");
        return label;
    }
}
