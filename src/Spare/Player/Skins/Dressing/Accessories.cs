using System.Collections;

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

/// <summary>From front to back.</summary>
public sealed class ChangeLocalRotation : MirroredPiece
{
    private Vector3 _scale;

    protected override void Awake() => _scale = transform.localScale;

    protected override void Show(bool isMirrored) => transform.localScale = isMirrored ? _scale with { z = -_scale.z } : _scale;
}

/// <summary>From side to side.</summary>
public sealed class NewChangeLocalRotation : MirroredPiece
{
    private Vector3 _scale;

    protected override void Awake() => _scale = transform.localScale;

    protected override void Show(bool isMirrored) => transform.localScale = isMirrored ? _scale with { x = -_scale.x } : _scale;
}

/// <summary>Keeps its tilt, but looks where the hip does.</summary>
public sealed class FixedRotationSkin : ScriptBehaviour
{
    private Transform? _hip;

    protected override void Start() => _hip = transform.root.GetComponentInChildren<TagPlayerHip>(true)?.transform;

    protected override void LateUpdate()
    {
        if (_hip != null)
        {
            transform.eulerAngles = _hip.eulerAngles with { x = transform.eulerAngles.x };
        }
    }
}

/// <summary>Takes the colour that its character has a moment after it was put on, and keeps it.</summary>
public sealed class ColorSetting : ScriptBehaviour
{
    private static readonly Color s_forWhite = new Color32(255, 235, 4, 255);

    protected override void Start() => StartCoroutine(Paint());

    private IEnumerator Paint()
    {
        yield return new WaitForSeconds(0.05f);
        if (GetComponentInParent<PlayerInfo>(true) is { } info && GetComponent<Renderer>() is { } look)
        {
            look.material.color = info.myColor == Color.white ? s_forWhite : info.myColor;
        }
        Destroy(this);
    }
}
