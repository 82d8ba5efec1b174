namespace Client.Player;

/// <summary>In a level, turns a flat object about its parent's upright axis so that it faces the viewer.</summary>
public sealed class FacesViewer : ScriptBehaviour
{
    private bool _isInLevel;

    protected override void Start()
    {
        _isInLevel = GetComponentInParent<PlayerRootScript>() is not null;
        // In menus it keeps this rotation: there, players turn the whole figure to see it from all sides.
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
