namespace Client.Player;

/// <summary>
/// Pushes fighters apart who have been lying on each other for a moment. Without it they would never get up, since living fighters don't count as ground.
/// </summary>
internal sealed class PileSeparator
{
    private const float StuckDelay = 0.4f;
    private const float PushForce = 30;

    private PlayerRootScript? _other;
    private float _stuckSeconds;

    public bool isInPile => _stuckSeconds > StuckDelay;

    /// <summary>Called in each physics step in which the fighter touches another one.</summary>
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
