using System.Collections;

namespace Client.Player;

// Components for accessories that are attached to a character.

/// <summary>Mirrors an accessory when its character turns round. Without a character it stays as it is.</summary>
public abstract class MirroredAccessory : ScriptBehaviour
{
    /// <summary>Whether it is mirrored while the character looks left, not right.</summary>
    public bool revert;

    private PlayerRootScript? _fighter;

    /// <summary>The values when it was attached, which may differ from those of its template.</summary>
    protected Vector3 Pos { get; private set; }

    protected Vector3 Scale { get; private set; }

    protected abstract void Show(bool isMirrored);

    protected override void Start() =>
        (_fighter, Pos, Scale) = (GetComponentInParent<PlayerRootScript>(true), transform.localPosition, transform.localScale);

    protected override void Update()
    {
        if (_fighter != null)
        {
            Show(_fighter.isLookRightNow != revert);
        }
    }
}

/// <summary>Moves the accessory to the other side.</summary>
public sealed class NewChangeLocalPosition : MirroredAccessory
{
    protected override void Show(bool isMirrored) => transform.localPosition = isMirrored ? Pos with { x = -Pos.x } : Pos;
}

/// <summary>Mirrors the accessory front to back, by its scale.</summary>
public sealed class ChangeLocalRotation : MirroredAccessory
{
    protected override void Show(bool isMirrored) => transform.localScale = isMirrored ? Scale with { z = -Scale.z } : Scale;
}

/// <summary>Mirrors the accessory left to right, by its scale.</summary>
public sealed class NewChangeLocalRotation : MirroredAccessory
{
    protected override void Show(bool isMirrored) => transform.localScale = isMirrored ? Scale with { x = -Scale.x } : Scale;
}

/// <summary>Turns with the character's hip, but keeps its own tilt.</summary>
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

/// <summary>Copies the character's color once, shortly after it was attached; white becomes yellow.</summary>
public sealed class ColorSetting : ScriptBehaviour
{
    private static readonly Color s_insteadOfWhite = new Color32(255, 235, 4, 255);

    protected override void Start() => StartCoroutine(Paint());

    private IEnumerator Paint()
    {
        yield return new WaitForSeconds(0.05f);
        if (GetComponentInParent<PlayerInfo>(true) is { } info && GetComponent<Renderer>() is { } renderer)
        {
            renderer.material.color = info.myColor == Color.white ? s_insteadOfWhite : info.myColor;
        }
        Destroy(this);
    }
}
