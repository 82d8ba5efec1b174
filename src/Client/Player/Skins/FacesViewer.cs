namespace Client.Player;

/// <summary>Turns something flat about the upright axis of what it hangs on until the viewer sees all of it.</summary>
public sealed class FacesViewer : ScriptBehaviour
{
    private bool _isInLevel;

    protected override void Start()
    {
        _isInLevel = GetComponentInParent<PlayerRootScript>() is not null;
        // Whoever turns a figure in a menu wants to see it from all sides.
        transform.localRotation = Quaternion.Euler(0, 180, 0);
    }

    protected override void LateUpdate()
    {
        if (_isInLevel && transform.parent is { } holder)
        {
            transform.rotation = Quaternion.LookRotation(Vector3.right, holder.up);
        }
    }
}
