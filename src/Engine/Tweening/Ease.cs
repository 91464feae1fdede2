namespace Magpie.Engine;

/// The courses by which a value can go from start to end.
public static class Ease
{
    public enum Type { Linear = 0 }
}
