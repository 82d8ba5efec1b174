namespace Client.Presentation;

/// <summary>Rides above a head: names, triangles, crowns.</summary>
public sealed class FollowHead : ScriptBehaviour
{
    private const float Edge = 0.06f;

    public Transform? target;

    /// <summary>Behind the target; less than 0 is before it.</summary>
    public float offsetX;

    public float offsetY;

    /// <summary>Even when the head is below the picture, what rides above it can be read.</summary>
    public bool staysInPicture;

    [NotCopied]
    public Vector3 pos;

    protected override void Start() => Place();

    protected override void LateUpdate() => Place();

    private void Place()
    {
        if (target == null)
        {
            return;
        }
        transform.isSmoothed = target.isSmoothed;
        pos = new Vector3(target.position.x + offsetX, target.position.y + offsetY, target.position.z);
        if (staysInPicture && Camera.main is { } camera)
        {
            var seen = camera.WorldToViewportPoint(pos);
            pos = camera.ViewportToWorldPoint(new Vector3(Math.Clamp(seen.x, Edge, 1 - Edge), Math.Clamp(seen.y, Edge, 1 - Edge), seen.z));
        }
        transform.position = pos;
    }
}
