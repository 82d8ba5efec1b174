namespace Client.Presentation;

/// <summary>Moves along with its target, from the spot that was hit. The offset doesn't rotate with the target.</summary>
public sealed class FollowTransformOffset : ScriptBehaviour
{
    public Transform? target;
    public bool ignoreRotation = true;
    public float offsetX;
    public float offsetY;
    public float offsetZ;

    public void Init(Transform target, Vector3 hitPos)
    {
        this.target = target;
        var offset = hitPos - target.position;
        (offsetX, offsetY, offsetZ) = (offset.x, offset.y, offset.z);
    }

    protected override void LateUpdate()
    {
        if (target == null)
        {
            return;
        }
        transform.drawnRelativeTo = target;
        transform.position = target.position + new Vector3(offsetX, offsetY, offsetZ);
        if (!ignoreRotation)
        {
            transform.rotation = target.rotation;
        }
    }
}
