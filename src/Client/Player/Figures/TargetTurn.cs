namespace Client.Player;

/// <summary>Turns a figure about its upright axis as somebody drags a finger over a <see cref="TouchPad"/>.</summary>
public sealed class TargetTurn : ScriptBehaviour
{
    /// <summary>Degrees in a frame.</summary>
    public float m_TurnSpeed = 10;

    /// <summary>0 turns it at once; otherwise the part of the way that it makes in a second.</summary>
    public float m_TurnSmoothing;

    [NotCopied] public TouchPad? m_TouchPad;

    private float _lookAngle;

    protected override void Update()
    {
        if (m_TouchPad == null || Time.timeScale <= float.Epsilon)
        {
            return;
        }
        _lookAngle -= m_TouchPad.XValue * m_TurnSpeed;
        var wanted = Quaternion.AngleAxis(_lookAngle, Vector3.up);
        transform.localRotation = m_TurnSmoothing > 0 ? Quaternion.Slerp(transform.localRotation, wanted, m_TurnSmoothing * Time.deltaTime) : wanted;
    }
}
