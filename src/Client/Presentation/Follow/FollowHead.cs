namespace Client.Presentation;

/// <summary>Rides above a head: names, triangles, crowns.</summary>
public sealed class FollowHead : ScriptBehaviour
{
    public Transform? target;

    /// <summary>Behind the target; less than 0 is before it.</summary>
    public float offsetX;

    public float offsetY;

    [NotCopied]
    public Vector3 pos;

    protected override void Start() => Place();

    /// <summary>Some things come when all others have their places for this frame.</summary>
    protected override void OnEnable() => Place();

    protected override void LateUpdate() => Place();

    private void Place()
    {
        if (target == null)
        {
            return;
        }
        transform.drawnBeside = target;
        pos = new Vector3(target.position.x + offsetX, target.position.y + offsetY, target.position.z);
        transform.position = pos;
    }
}
