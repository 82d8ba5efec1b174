namespace Client.Cameras;

/// <summary>Copies the position and rotation of its target when they change. Until the next change, this object can be moved freely.</summary>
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
