namespace Magpie.Engine;

public enum LoopKind { Restart, Yoyo }

/// A change that takes time, or several one after another.
public sealed class Motion : IWaitable
{
    public bool Playing => false;
    public bool Done => true;
}
