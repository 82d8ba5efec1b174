namespace Client.Weapons;

/// <summary>
/// On the model of a held weapon: rolls it over when it is upside down. This happens when a fighter aims to the right, since weapons only turn in the plane of
/// the level.
/// </summary>
public sealed class KeepsUpright : ScriptBehaviour
{
    /// <summary>The tilt from which the model is rolled over: with 0 it would flicker when the weapon points straight up.</summary>
    private const float Hysteresis = 0.15f;

    private bool _isRolled;

    protected override void Awake() => Turn();

    protected override void FixedUpdate() => Turn();

    internal void Turn()
    {
        var up = transform.parent!.up.y;
        if (_isRolled ? up > Hysteresis : up < -Hysteresis)
        {
            _isRolled = !_isRolled;
            transform.localRotation = Quaternion.Euler(0, 0, _isRolled ? 180 : 0);
        }
    }
}
