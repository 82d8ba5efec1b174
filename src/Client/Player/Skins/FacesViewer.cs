namespace Client.Player;

/// <summary>Turns a flat object about its parent's upright axis so that it faces the camera.</summary>
public sealed class FacesViewer : ScriptBehaviour
{
    private bool _isInLevel;

    protected override void Start()
    {
        _isInLevel = GetComponentInParent<PlayerRootScript>() is not null;
        // Players turn figures in menus to see them from all sides.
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
