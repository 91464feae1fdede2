namespace Magpie.Core;

/// Something that could be switched by its distance.
public interface IDistanceToggle;

/// Knows everything that could be switched by its distance.
public static class DistanceToggle
{
    static readonly List<IDistanceToggle> distanceToggles = [];
    static int distanceTogglesCount;

    public static void AddObject(IDistanceToggle item)
    {
        distanceToggles.Add(item);
        distanceTogglesCount++;
    }

    public static void RemoveObject(IDistanceToggle item)
    {
        distanceToggles.Remove(item);
        distanceTogglesCount--;
    }
}
