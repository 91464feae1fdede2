namespace Magpie.Core;

/// One shot: the lens, and where the camera stands as seen from what it follows.
public sealed class CameraLocalData
{
    float fieldOfView = 60;
    float nearClipPlane = .1f;
    float farClipPlane = 100;
    Vector3 followOffset;
    Vector3 simpleRotation;

    public CameraLocalData() { }

    public CameraLocalData(Vector3 followOffset, Vector3 simpleRotation)
    {
        (this.followOffset, this.simpleRotation) = (followOffset, simpleRotation);
        Position = followOffset;
        UpdateRotation(Quat.Angles(simpleRotation));
    }

    public CameraLocalData(CameraLocalData other) => Take(other, other, 0);

    /// From top to bottom, in degrees.
    public float FieldOfView { get => fieldOfView; set => fieldOfView = value; }
    public float NearClipPlane { get => nearClipPlane; set => nearClipPlane = value; }
    public float FarClipPlane { get => farClipPlane; set => farClipPlane = value; }
    public Vector3 FollowOffset { get => followOffset; set => followOffset = value; }
    /// In degrees.
    public Vector3 SimpleRotation { get => simpleRotation; set => simpleRotation = value; }

    public Vector3 Position { get; private set; }
    public Quaternion Rotation { get; private set; } = Quaternion.Identity;
    public void UpdatePosition(Vector3 position) => Position = position;
    public void UpdateRotation(Quaternion rotation) => Rotation = rotation;

    /// What lies between two shots.
    public void Take(CameraLocalData a, CameraLocalData b, float t)
    {
        fieldOfView = Calc.Lerp(a.fieldOfView, b.fieldOfView, t);
        nearClipPlane = Calc.Lerp(a.nearClipPlane, b.nearClipPlane, t);
        farClipPlane = Calc.Lerp(a.farClipPlane, b.farClipPlane, t);
        followOffset = Calc.Lerp(a.followOffset, b.followOffset, t);
        simpleRotation = Calc.Lerp(a.simpleRotation, b.simpleRotation, t);
        Position = Calc.Lerp(a.Position, b.Position, t);
        Rotation = Quat.Slerp(a.Rotation, b.Rotation, t);
    }
}
