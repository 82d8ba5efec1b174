namespace Client.Presentation;

/// <summary>Keeps an object above a head, for example a name or the mark of the local player's fighter.</summary>
public sealed class FollowHead : ScriptBehaviour
{
    public Transform? target;

    /// <summary>The distance behind the target, as seen from the camera; negative is in front of it.</summary>
    public float offsetX;

    public float offsetY;

    [NotCloned]
    public Vector3 pos;

    protected override void Start() => UpdatePosition();

    /// <summary>Some objects appear when all others have already been placed in this frame.</summary>
    protected override void OnEnable() => UpdatePosition();

    protected override void LateUpdate() => UpdatePosition();

    private void UpdatePosition()
    {
        if (target == null)
        {
            return;
        }
        transform.drawnRelativeTo = target;
        pos = new Vector3(target.position.x + offsetX, target.position.y + offsetY, target.position.z);
        transform.position = pos;
    }
}
