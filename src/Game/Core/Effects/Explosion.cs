namespace Magpie.Core;

/// Everything that goes off looks and sounds alike: a round toy blast, a scorch on the ground, and a boom.
public static class Explosion
{
    /// How far the blast reaches to each side at its own size.
    public const float BlastReach = 2;
    /// The scorch is made as a speck, and grows with the blast.
    const float ScorchPerMetre = 3.2f;
    static readonly Key blast = "Bomber Explosion", scorch = "Bomber Explosion Decal";

    /// As wide as it hurts. What goes off above the ground says how high that lies.
    public static void Play(Vector3 center, float reach, float? ground = null)
    {
        ParticlesController.PlayParticle(blast)?.SetPosition(center).SetScale(new(reach / BlastReach));
        ParticlesController.PlayParticle(scorch)?.SetPosition(center with { Y = ground ?? center.Y }).SetRotation(Quat.Angles(-90, 0, 0)).SetScale(new(reach * ScorchPerMetre));
        AudioController.AudioClips?.explode.Play(center);
    }
}
