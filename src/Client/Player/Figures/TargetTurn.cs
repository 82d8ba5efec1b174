namespace Client.Player;

/// <summary>Turns a figure about its vertical axis when the player drags over a <see cref="TouchPad"/>.</summary>
public sealed class TargetTurn : ScriptBehaviour
{
    /// <summary><see cref="m_TurnSmoothing"/> while it turns by itself.</summary>
    private const float AutoTurnSmoothing = 8;

    /// <summary>Degrees in a frame.</summary>
    public float m_TurnSpeed = 10;

    /// <summary>0 turns the figure at once; otherwise the part of the remaining angle that it turns per second.</summary>
    public float m_TurnSmoothing;

    [NotCloned] public TouchPad? m_TouchPad;

    private float _lookAngle;
    private bool _isTurning;

    /// <summary>Lets the figure turn there by itself, until the player drags.</summary>
    public void TurnTo(float angle) => (_lookAngle, _isTurning) = (angle, true);

    protected override void Update()
    {
        if (m_TouchPad == null || Time.timeScale <= float.Epsilon)
        {
            return;
        }
        _lookAngle -= m_TouchPad.XValue * m_TurnSpeed;
        _isTurning &= m_TouchPad.XValue == 0;
        var wanted = Quaternion.AngleAxis(_lookAngle, Vector3.up);
        var smoothing = _isTurning ? AutoTurnSmoothing : m_TurnSmoothing;
        transform.localRotation = smoothing > 0 ? Quaternion.Slerp(transform.localRotation, wanted, smoothing * Time.deltaTime) : wanted;
    }
}
