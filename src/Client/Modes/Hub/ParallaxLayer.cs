namespace Client.Modes;

/// <summary>Scenery with parallax: the farther away it is, the more it follows the camera.</summary>
public sealed class ParallaxLayer : ScriptBehaviour
{
    private Vector3 _position;
    private Vector3 _size;

    /// <summary>How far the scenery lags behind the ground on the screen: 1 if it stands still there, like the sky, 0 if it moves with the ground.</summary>
    public float lag = 0.5f;

    /// <summary>Scales the scenery until it fills the view, whatever shape the window has.</summary>
    public bool fillsView;

    protected override void Start()
    {
        _position = transform.position;
        _size = GetComponentInChildren<SpriteRenderer>()!.bounds.size;
    }

    protected override void LateUpdate()
    {
        if (Camera.main is { } camera)
        {
            var eye = camera.transform.position;
            transform.position = _position + new Vector3(0, eye.y * lag, eye.z * lag);
            if (fillsView)
            {
                var height = 2 * camera.orthographicSize;
                transform.localScale = Vector3.one * Math.Max(1, Math.Max(height / _size.y, height * camera.aspect / _size.z));
            }
        }
    }
}
