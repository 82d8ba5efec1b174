namespace Client.Presentation;

/// <summary>Stays above its target and rotates with it, but never tilts sideways.</summary>
public sealed class FollowHeadAndRotation : ScriptBehaviour
{
    public Transform? target;
    public float y;

    protected override void Update()
    {
        if (target != null)
        {
            var angles = target.eulerAngles;
            transform.SetPositionAndRotation(target.position + new Vector3(0, y, 0), Quaternion.Euler(angles.x, angles.y, 0));
        }
    }
}
