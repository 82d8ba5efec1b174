namespace Client.Player;

/// <summary>Turns a figure about its vertical axis when the player drags over a <see cref="TouchPad"/>.</summary>
public sealed class TargetTurn : ScriptBehaviour
{
    /// <summary>Replaces <see cref="m_TurnSmoothing"/> while the figure turns by itself.</summary>
    private const float AutoTurnSmoothing = 8;

    /// <summary>How many degrees the figure turns in a sixtieth of a second while the pointer moves sideways.</summary>
    public float m_TurnSpeed = 10;

    /// <summary>0 turns the figure at once. Otherwise it turns this factor times the remaining angle per second, and so slows down.</summary>
    public float m_TurnSmoothing;

    [NotCloned] public TouchPad? m_TouchPad;

    private float _lookAngle;
    private bool _turnsByItself;

    /// <summary>Lets the figure turn to an angle by itself, until the player drags.</summary>
    public void TurnTo(float angle) => (_lookAngle, _turnsByItself) = (angle, true);

    protected override void Update()
    {
        if (m_TouchPad == null || Time.timeScale <= float.Epsilon)
        {
            return;
        }
        _lookAngle -= m_TouchPad.XValue * m_TurnSpeed * 60 * Time.deltaTime;
        _turnsByItself &= m_TouchPad.XValue == 0;
        var wanted = Quaternion.AngleAxis(_lookAngle, Vector3.up);
        var smoothing = _turnsByItself ? AutoTurnSmoothing : m_TurnSmoothing;
        transform.localRotation = smoothing > 0 ? Quaternion.Slerp(transform.localRotation, wanted, smoothing * Time.deltaTime) : wanted;
    }
}
