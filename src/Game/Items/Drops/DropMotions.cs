namespace Magpie.Items;

/// What lies on the ground to be picked up turns and floats. For an animator on the thing's own node, with MovesNode.
static class DropMotions
{
    [Controller("drop")]
    static AnimController Drop()
    {
        var drop = new AnimController("drop");
        drop.Layer("Base Layer").State("Spin", "drop/Spin");
        return drop;
    }
}
