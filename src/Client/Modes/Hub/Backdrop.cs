namespace Client.Modes;

/// <summary>Scenery that lags behind when the camera moves, the more the farther it is.</summary>
public sealed class Backdrop : ScriptBehaviour
{
    private Vector3 _place;

    /// <summary>1 goes with the camera, like the sky; 0 stands still.</summary>
    public float lag = 0.5f;

    protected override void Start() => _place = transform.position;

    protected override void LateUpdate()
    {
        if (Camera.main is { } camera)
        {
            var eye = camera.transform.position;
            transform.position = _place + new Vector3(0, eye.y * lag, eye.z * lag);
        }
    }
}
