namespace Client.Player;

/// <summary>Shows an arc in front of the fighter for a moment with each punch or kick. Otherwise, one that misses would have no visible effect.</summary>
public sealed class PunchArc : ScriptBehaviour
{
    /// <summary>Seconds.</summary>
    public float duration = 0.18f;

    private PlayerRootScript _fighter = null!;
    private LineRenderer _arc = null!;
    private Vector3 _offset;
    private float _progress;

    /// <param name="limb">The position of the fist or foot.</param>
    public void Show(Vector3 limb, Vector3 aim)
    {
        gameObject.SetActive(true);
        // Between the chest and the limb: feet swing lower than fists.
        (_progress, _offset) = (0, (limb - _fighter.rigTorso.position) / 2);
        transform.rotation = Quaternion.LookRotation(aim);
        UpdateArc();
    }

    protected override void Awake() => (_fighter, _arc) = (GetComponentInParent<PlayerRootScript>()!, GetComponent<LineRenderer>()!);

    protected override void LateUpdate()
    {
        _progress += Time.deltaTime / duration;
        UpdateArc();
        gameObject.SetActive(_progress < 1);
    }

    private void UpdateArc()
    {
        transform.drawnRelativeTo = _fighter.rigTorso.transform;
        transform.position = _fighter.rigTorso.position + _offset;
        var color = _fighter.info.myEffectColor;
        (_arc.startColor, _arc.endColor) = (color with { a = 0 }, color with { a = 1 - _progress * _progress });
        _arc.widthMultiplier = 1 - _progress;
    }
}
