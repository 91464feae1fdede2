namespace Magpie.Player;

/// A jagged line that never stands still, from where a bolt set out to where it is.
public sealed class Lightning : Component
{
    const int Bends = 7;
    const float Swing = .32f;

    // Set by the template.
    public required Line core { get; init; }
    public required Line halo { get; init; }

    Vector3 _start;

    public void From(Vector3 start)
    {
        _start = start;
        core.Points.Clear();
        halo.Points.Clear();
    }

    protected override void OnLateFrame()
    {
        core.Points.Clear();
        halo.Points.Clear();
        var way = Node.Position - _start;
        for (int i = 0; i <= Bends; i++)
        {
            // Its ends stay where they are.
            var aside = i is 0 or Bends ? default : Rng.Look.OnSphere() * MathF.Min(Swing, way.Length() * .2f);
            var place = _start + way * (i / (float)Bends) + aside;
            core.Points.Add(place);
            halo.Points.Add(place);
        }
    }
}
