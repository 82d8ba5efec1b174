namespace Client.Presentation;

/// <summary>Rides above its target and turns with it, but never tilts sideways.</summary>
public sealed class FollowHeadAndRotation : ScriptBehaviour
{
    public Transform? target;
    public float y;

    protected override void Update()
    {
        if (target != null)
        {
            var turn = target.eulerAngles;
            transform.SetPositionAndRotation(target.position + new Vector3(0, y, 0), Quaternion.Euler(turn.x, turn.y, 0));
        }
    }
}
