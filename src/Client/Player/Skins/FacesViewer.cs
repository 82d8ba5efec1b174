namespace Client.Player;

/// <summary>Turns something flat about the upright axis of what it hangs on until the viewer sees all of it.</summary>
public sealed class FacesViewer : ScriptBehaviour
{
    protected override void LateUpdate()
    {
        if (transform.parent is { } holder)
        {
            transform.rotation = Quaternion.LookRotation(Vector3.right, holder.up);
        }
    }
}
