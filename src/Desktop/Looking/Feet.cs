namespace Magpie.Desktop;

/// Walks with the four keys, as somebody who knows the way. Whoever steers says how keys are pressed.
sealed class Feet(Action<KeyCode, bool> press)
{
    /// How far a way may lean before a second key is pressed.
    const float Slant = .38f;
    /// Frames before it turns about: of two ways that are equally long, now one and now the other seems shorter.
    const int Patience = 30;
    static readonly (KeyCode Key, Vector3 Way)[] keys = [(KeyCode.W, Vector3.UnitZ), (KeyCode.S, -Vector3.UnitZ), (KeyCode.D, Vector3.UnitX), (KeyCode.A, -Vector3.UnitX)];

    readonly HashSet<KeyCode> held = [];
    readonly NavPath path = new();
    Vector3 goal, way;
    int framesOfDoubt;

    /// Where the next stretch of the way leads; nowhere at its end.
    public Vector3 WayTo(Vector3 place, Vector3 goal)
    {
        Nav.Path(place, goal, path);
        var corner = path.Corners.Find(c => Calc.Flat(c - place).Length() > .01f);
        var next = corner == default ? default : Calc.Unit(Calc.Flat(corner - place));
        framesOfDoubt = goal == this.goal && path.Corners.Count > 2 && Vector3.Dot(next, way) < -.5f ? framesOfDoubt + 1 : 0;
        this.goal = goal;
        return framesOfDoubt is > 0 and < Patience ? way : way = next;
    }

    /// In each frame. Without a way it lets go of all keys.
    public void Steer(Vector3 way)
    {
        foreach (var (key, side) in keys)
        {
            bool down = Vector3.Dot(way, side) > Slant;
            if (down == held.Contains(key)) continue;
            press(key, down);
            if (down) held.Add(key);
            else held.Remove(key);
        }
    }
}
