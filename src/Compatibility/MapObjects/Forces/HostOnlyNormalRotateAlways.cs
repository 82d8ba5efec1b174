namespace Client.MapObjects;

/// <summary>Rotates at a constant speed.</summary>
public sealed class HostOnlyNormalRotateAlways : HostOnlyBase
{
    /// <summary>Multiplied by <see cref="rotateSpeed"/>, the degrees per second about each axis.</summary>
    public Vector3 rotationDirection;
    public float rotateSpeed = 10;

    private Vector3 _angles;

    protected override void OnStart() => _angles = new Vector3(0, 0, transform.localEulerAngles.z);

    protected override void OnUpdate()
    {
        _angles += rotationDirection * (rotateSpeed * Time.deltaTime);
        transform.localRotation = Quaternion.Euler(_angles);
    }
}
