namespace Client.Player;

// Small helpers on pieces that hang on a character.

/// <summary>Mirrors a piece when its character turns round. Without a character it stays as it is.</summary>
public abstract class MirroredPiece : ScriptBehaviour
{
    /// <summary>Mirrored while the character looks left, not right.</summary>
    public bool revert;

    private PlayerRootScript? _fighter;

    protected abstract void Show(bool isMirrored);

    protected override void Start() => _fighter = GetComponentInParent<PlayerRootScript>(true);

    protected override void Update()
    {
        if (_fighter != null)
        {
            Show(_fighter.isLookRightNow != revert);
        }
    }
}

/// <summary>To the other side.</summary>
public sealed class NewChangeLocalPosition : MirroredPiece
{
    private Vector3 _pos;

    protected override void Awake() => _pos = transform.localPosition;

    protected override void Show(bool isMirrored) => transform.localPosition = isMirrored ? _pos with { x = -_pos.x } : _pos;
}
