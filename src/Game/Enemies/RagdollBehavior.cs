namespace Magpie.Enemies;

/// Not built yet: lets a model fall by its own weight. Until then it stands.
public sealed class RagdollBehavior
{
    public void Init(Node root) { }
    public void ActivateWithForce(Vector3 position, float force, float radius) { }
    public void Disable() { }
    public void Reset() { }
}
