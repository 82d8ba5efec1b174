namespace Client.Cameras;

/// <summary>Follows whatever moves or turns its target; what is done to the object itself in between stays.</summary>
public sealed class CopyTransform : ScriptBehaviour
{
    private Vector3 _lastPositionVector3;
    private Quaternion _lastRotationQuaternion;

    public Transform? targetTransform { get; set; }

    protected override void Update()
    {
        if (targetTransform == null)
        {
            return;
        }
        if (targetTransform.position != _lastPositionVector3)
        {
            transform.position = _lastPositionVector3 = targetTransform.position;
        }
        if (targetTransform.rotation != _lastRotationQuaternion)
        {
            transform.rotation = _lastRotationQuaternion = targetTransform.rotation;
        }
    }
}
