namespace Client.Presentation;

/// <summary>Rides above a head: names, triangles, crowns.</summary>
public sealed class FollowHead : ScriptBehaviour
{
    public Transform? target;

    /// <summary>Where it is in the depth of the picture, whatever the target does.</summary>
    public float offsetX;

    public float offsetY;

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
        transform.position = pos = new Vector3(offsetX, target.position.y + offsetY, target.position.z);
    }
}
