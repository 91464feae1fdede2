namespace Magpie.Tutorial;

/// Not built yet: labels and arrows of a tutorial in the world.
public sealed class TutorialController : Component
{
    public void Init() { }
}
