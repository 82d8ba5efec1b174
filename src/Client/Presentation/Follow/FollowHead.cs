namespace Client.Presentation;

/// <summary>Rides above a head: names, triangles, crowns.</summary>
public sealed class FollowHead : ScriptBehaviour
{
    private const float Edge = 0.06f;
    private const float SideEdge = 0.01f;

    public Transform? target;

    /// <summary>Behind the target; less than 0 is before it.</summary>
    public float offsetX;

    public float offsetY;

    /// <summary>Even when the head is below the picture, what rides above it can be read.</summary>
    public bool staysInPicture;

    /// <summary>Of what rides here, in metres to each side.</summary>
    [NotCopied]
    public float halfWidth;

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
            var side = camera.WorldToViewportPoint(pos + camera.transform.right * halfWidth).x - seen.x;
            side = Math.Clamp(side + SideEdge, Edge, 0.5f);
            pos = camera.ViewportToWorldPoint(new Vector3(Math.Clamp(seen.x, side, 1 - side), Math.Clamp(seen.y, Edge, 1 - Edge), seen.z));
        }
        transform.position = pos;
    }
}
