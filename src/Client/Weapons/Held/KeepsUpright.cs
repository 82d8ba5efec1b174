namespace Client.Weapons;

/// <summary>
/// On the model of a held weapon: whoever aims to the right holds it upside down, since a weapon turns only in the plane of the level. The model
/// rolls over so that nobody sees that.
/// </summary>
public sealed class KeepsUpright : ScriptBehaviour
{
    /// <summary>So far it must be upside down, or it would flicker when it points straight up.</summary>
    private const float Slack = 0.15f;

    private bool _isRolled;

    protected override void Awake() => Turn();

    protected override void FixedUpdate() => Turn();

    internal void Turn()
    {
        var up = transform.parent!.up.y;
        if (_isRolled ? up > Slack : up < -Slack)
        {
            _isRolled = !_isRolled;
            transform.localRotation = Quaternion.Euler(0, 0, _isRolled ? 180 : 0);
        }
    }
}
