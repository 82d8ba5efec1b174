using EngineApi.EventSystems;

namespace Client.Ui;

/// <summary>The idle animation of an element: it swings, floats and breathes. Give the element a nested canvas, since it changes each frame.</summary>
public sealed class Idle : UIBehaviour
{
    private Quaternion _rotation;
    private Vector3 _position;

    /// <summary>Degrees to each side.</summary>
    public float swing { get; set; }

    /// <summary>Units up and down.</summary>
    public float drift { get; set; }

    /// <summary>How far it grows and shrinks, as a share of its size, such as 0.03.</summary>
    public float breath { get; set; }

    /// <summary>Seconds for a cycle.</summary>
    public float period { get; set; } = 2;

    /// <summary>How far it is ahead of others with the same period, as a fraction of a cycle.</summary>
    public float phase { get; set; }

    protected override void OnEnable() => (_rotation, _position) = (transform.localRotation, transform.localPosition);

    protected override void OnDisable() => (transform.localRotation, transform.localPosition, transform.localScale) = (_rotation, _position, Vector3.one);

    protected override void Update()
    {
        var (sin, cos) = MathF.SinCos((float)((Time.unscaledTime / period + phase) % 1) * 2 * MathF.PI);
        if (swing != 0)
        {
            transform.localRotation = _rotation * Quaternion.AngleAxis(swing * sin, Vector3.forward);
        }
        if (drift != 0)
        {
            transform.localPosition = _position + new Vector3(0, drift * cos);
        }
        if (breath != 0)
        {
            transform.localScale = Vector3.one * (1 + breath * sin);
        }
    }
}
