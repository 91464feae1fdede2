namespace Magpie.Desktop;

/// Walks with the four keys, as somebody who knows the way. Whoever steers says how keys are pressed.
sealed class Feet(Action<KeyCode, bool> press)
{
    /// How far a way may lean before a second key is pressed.
    const float Slant = .38f;
    static readonly (KeyCode Key, Vector3 Way)[] keys = [(KeyCode.W, Vector3.UnitZ), (KeyCode.S, -Vector3.UnitZ), (KeyCode.D, Vector3.UnitX), (KeyCode.A, -Vector3.UnitX)];

    readonly HashSet<KeyCode> held = [];
    readonly NavPath path = new();

    /// Where the next stretch of the way leads; nowhere at its end.
    public Vector3 WayTo(Vector3 place, Vector3 goal)
    {
        Nav.Path(place, goal, path);
        var corner = path.Corners.Find(c => Calc.Flat(c - place).Length() > .01f);
        return corner == default ? default : Calc.Unit(Calc.Flat(corner - place));
    }

    /// In each frame. No way lets go of all keys.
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
