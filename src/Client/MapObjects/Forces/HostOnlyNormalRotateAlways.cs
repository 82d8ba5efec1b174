namespace Client.MapObjects;

/// <summary>Spins on for ever.</summary>
public sealed class HostOnlyNormalRotateAlways : HostOnlyBase
{
    /// <summary>Degrees about each axis, times <see cref="rotateSpeed"/> in a second.</summary>
    public Vector3 rotationDirection;
    public float rotateSpeed = 10;

    private Vector3 ro;

    protected override void OnStart() => ro = new Vector3(0, 0, transform.localEulerAngles.z);

    protected override void OnUpdate()
    {
        ro += rotationDirection * (rotateSpeed * Time.deltaTime);
        transform.localRotation = Quaternion.Euler(ro);
    }
}
