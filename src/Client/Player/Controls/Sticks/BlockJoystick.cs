/*
 * Accepts a press only while a UI camera exists, canUse is set and no cooldown is left, then marks
 * the button as down and dims it. The release undoes both and raises the shield if the finger is
 * still near the centre. The cooldown belongs to the local player's options: this class reads it,
 * ends it when the button is resumed, and draws it in Update.
 */
using System.Globalization;
using Client.Data;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Player;

/// <summary>The on-screen shield button: lifting the finger over it raises the shield, which starts a cooldown.</summary>
public sealed class BlockJoystick : TouchStick<BlockJoystick>
{
    /// <summary>Shows how much of the cooldown is left.</summary>
    public Image? img_cd_bg;
    public Text? txt_cd;

    /// <summary>
    /// True if the last Update drew a running cooldown, so that one more pass at zero empties the
    /// image and the text before Update goes idle.
    /// </summary>
    private bool _isCoolingDown;

    /// <summary>False while the player aims with the fire stick.</summary>
    [NotCloned] public bool canUse { get; set; } = true;

    public bool IsDown { get; private set; }

    private static ShieldCooldown? Cooldown => PlayerRootScript.self?.playerOpt.shieldCooldown;

    public static void HideJoyStick() => ins?.gameObject.SetActive(false);

    public static void ResumeJoyStick()
    {
        if (ins is { } button && DevConfig.IsEnableBlockJoystick)
        {
            button.gameObject.SetActive(true);
            button.resetImage();
            button.resetCd();
        }
    }

    public void resetCd() => Cooldown?.End();

    public void resetImage()
    {
        if (mImgCenter != null)
        {
            mImgCenter.color = mImgCenter.color with { a = 1 };
        }
    }

    /// <summary>Releases the button without raising the shield.</summary>
    public void ResetJoyStick()
    {
        IsDown = false;
        resetImage();
    }

    public override void OnPointerDown(PointerEventData eventData)
    {
        // Without a local player the cooldown is null and doesn't match the pattern, so the press
        // is accepted.
        if (uiCamera == null || !canUse || Cooldown is { Remaining: > 0 })
        {
            return;
        }
        IsDown = true;
        if (mImgCenter != null)
        {
            mImgCenter.color = mImgCenter.color with { a = 0.5f };
        }
        MoveToFinger(eventData);
        PlayPressAnimation();
    }

    public override void OnDrag(PointerEventData eventData) { }

    public override void OnPointerUp(PointerEventData? eventData)
    {
        // Read before the reset clears it: a release after a refused press must not raise the
        // shield.
        var wasDown = IsDown;
        ResetJoyStick();
        if (wasDown && eventData is not null && uiCamera != null)
        {
            var offset = GetOffset(transform, eventData);
            // The area is a square: with a radius of 50, an offset of (40, 40) counts, although it
            // is about 57 from the centre.
            if (Math.Abs(offset.x) < mRadius && Math.Abs(offset.y) < mRadius)
            {
                PlayerRootScript.self?.playerOpt.RaiseShield();
            }
        }
    }

    protected override void Start()
    {
        base.Start();
        if (!DevConfig.IsEnableBlockJoystick)
        {
            gameObject.SetActive(false);
        }
    }

    protected override void Update()
    {
        var remaining = Math.Max(0, Cooldown?.Remaining ?? 0);
        if (remaining == 0 && !_isCoolingDown)
        {
            return;
        }
        _isCoolingDown = remaining > 0;
        if (img_cd_bg != null)
        {
            img_cd_bg.fillAmount = remaining > 0 ? remaining / Cooldown!.Length : 0;
        }
        if (txt_cd != null)
        {
            txt_cd.text = remaining > 0 ? remaining.ToString("0.0", CultureInfo.InvariantCulture) : "";
        }
    }
}
