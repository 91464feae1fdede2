namespace Magpie.Run;

/// Not built yet: the bird on a scooter.
public static class PlayerMotorcycleRider
{
    public static bool IsRiding => false;

    public static bool TryGetDriveSpeed(out float speed)
    {
        speed = 0;
        return IsRiding;
    }
}
