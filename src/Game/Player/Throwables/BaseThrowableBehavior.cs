namespace Magpie.Player;

/// Something that is thrown in an arc and does its work where it lands.
public abstract class BaseThrowableBehavior : Component
{
    /// It rolls on for the offset, in seconds.
    public virtual void Throw(Vector3 startPosition, Vector3 targetPosition, float durationOffset) { }
}
