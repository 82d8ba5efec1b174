namespace Client.Player;

/// <summary>
/// Pushes fighters out to the side who have been lying in a heap for a moment. Fighters don't count as ground, so otherwise a heap would never get up.
/// </summary>
internal sealed class Crowd
{
    private const float StuckDelay = 0.4f;
    private const float PushForce = 30;

    private PlayerRootScript? _other;
    private float _stuckSeconds;

    public bool isStuck => _stuckSeconds > StuckDelay;

    public void Touch(PlayerRootScript? other) => _other = other;

    public void Run(PlayerRootScript fighter, float dt)
    {
        var other = _other;
        _other = null;
        var isFree = other == null || fighter.info.areOnTheTerrained && fighter.hipRig.transform.up.y > 0.7f;
        _stuckSeconds = isFree ? Math.Max(0, _stuckSeconds - 2 * dt) : _stuckSeconds + dt;
        if (_stuckSeconds < StuckDelay || other == null)
        {
            return;
        }
        var apart = fighter.hipRig.position.z - other.hipRig.position.z;
        if (Math.Abs(apart) < 0.01f)
        {
            apart = fighter.GetInstanceID() - other.GetInstanceID();
        }
        foreach (var body in fighter.rigidbodiesRoot.rigidies)
        {
            body.AddForce(new Vector3(0, 0, Math.Sign(apart) * PushForce), ForceMode.Acceleration);
        }
    }
}
