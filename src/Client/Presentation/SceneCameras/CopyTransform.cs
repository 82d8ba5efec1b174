namespace Client.Presentation;

/// <summary>Follows whatever moves or turns its target; what is done to the object itself in between stays.</summary>
public sealed class CopyTransform : ScriptBehaviour
{
    private Vector3 lastPositionVector3;
    private Quaternion lastRotationQuaternion;

    public Transform? targetTransform { get; set; }

    protected override void Update()
    {
        if (targetTransform == null)
        {
            return;
        }
        if (targetTransform.position != lastPositionVector3)
        {
            transform.position = lastPositionVector3 = targetTransform.position;
        }
        if (targetTransform.rotation != lastRotationQuaternion)
        {
            transform.rotation = lastRotationQuaternion = targetTransform.rotation;
        }
    }
}
