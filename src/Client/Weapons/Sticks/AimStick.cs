using System.Collections;
using Client.Core;
using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Weapons;

/// <summary>
/// A stick for aiming, whose middle means straight ahead. Releasing it there after it was moved away cancels the action. So does releasing
/// it on a button or far away, whichever the player has chosen.
/// </summary>
public abstract class AimStick<T> : TouchStick<T> where T : AimStick<T>
{
    /// <summary>The preference that says how a shot is cancelled.</summary>
    private const string CancelPreference = "OperationCancelFire";
    private const int CancelByButton = 1;
    private const int CancelByDistance = 2;
    private const float CancelButtonDelay = 0.3f;

    public BtnCancelFire? btnCancelFire;

    /// <summary>Releasing the finger farther from the stick than this cancels the action, if the player has chosen so.</summary>
    public float cancelFireArea = 225;

    /// <summary>Shown while releasing the stick would cancel the action, but not while the finger is on the cancel button.</summary>
    public GameObject? cancelFireAni;

    private int _cancelFireMode = CancelByButton;
    private bool _hasLeftMiddle;
    private bool _isInMiddle = true;

    /// <summary>Where it aims, unless that is straight ahead.</summary>
    [NotCloned] public Quaternion rotationAim { get; protected set; } = Aiming.FromAngle(0);

    public bool IsDown { get; private set; }

    /// <summary>0 is to the right, 90 up.</summary>
    protected float mAngle { get; private set; }

    /// <summary>Whether it aims straight ahead: the finger is in the middle, and hasn't returned there to cancel the action.</summary>
    protected bool isForward { get; private set; }

    protected abstract float MiddleRadius { get; }

    /// <summary>Shown while the finger is outside of the middle, if there is an action to cancel.</summary>
    protected abstract Image? OutsideMark { get; }

    /// <summary>Whether releasing the stick acts, so that there is something to cancel.</summary>
    protected abstract bool ActsOnRelease { get; }

    protected static PlayerRootScript? Player => PlayerRootScript.self;

    private bool HasReturnedToMiddle => _hasLeftMiddle && _isInMiddle;

    /// <summary>Reads again how the player wants to cancel actions.</summary>
    public void SyncCancelFireMode() => _cancelFireMode = Preferences.GetInt(CancelPreference, CancelByButton);

    /// <summary>Makes the device vibrate, if it can.</summary>
    public void ShakePhone() => Vibration.Light();

    protected override void Start()
    {
        base.Start();
        SyncCancelFireMode();
        HideCancelControls();
    }

    protected void Press(PointerEventData eventData)
    {
        IsDown = true;
        MoveToFinger(eventData);
        PlayPressAnimation();
        (_hasLeftMiddle, _isInMiddle) = (false, true);
        StopAllCoroutines();
        if (_cancelFireMode == CancelByButton && ActsOnRelease)
        {
            StartCoroutine(ShowCancelButton());
        }
    }

    /// <summary>Reads the finger; true if releasing it now would cancel the action.</summary>
    protected bool Pull(PointerEventData eventData, out Vector2 pull)
    {
        pull = GetOffset(transform, eventData);
        mAngle = GetAngle(pull);
        rotationAim = Aiming.FromAngle(mAngle);
        isForward = pull.magnitude < MiddleRadius;
        if (!ActsOnRelease)
        {
            return false;
        }
        if (isForward && !_isInMiddle)
        {
            ShakePhone();
        }
        _hasLeftMiddle |= !isForward;
        _isInMiddle = isForward;
        Show(OutsideMark, !isForward);
        isForward &= !HasReturnedToMiddle;
        var isOnCancelArea = IsOnCancelArea(eventData);
        cancelFireAni.Alive()?.SetActive(HasReturnedToMiddle || isOnCancelArea && _cancelFireMode == CancelByDistance);
        return HasReturnedToMiddle || isOnCancelArea;
    }

    /// <summary>Ends the press; true if that cancels the action. Without a pointer, only the finger's earlier movement counts.</summary>
    protected bool EndPull(PointerEventData? eventData)
    {
        var isCanceled = ActsOnRelease && (HasReturnedToMiddle || eventData is not null && IsOnCancelArea(eventData));
        Release();
        return isCanceled;
    }

    protected void Release()
    {
        IsDown = false;
        HideCancelControls();
    }

    protected void HideCancelControls()
    {
        btnCancelFire.Alive()?.SetVisible(false);
        cancelFireAni.Alive()?.SetActive(false);
        Show(OutsideMark, false);
    }

    protected static void Show(Image? image, bool visible)
    {
        if (image != null)
        {
            image.gameObject.SetActive(visible);
        }
    }

    private bool IsOnCancelArea(PointerEventData pointer) => _cancelFireMode switch
    {
        CancelByButton => btnCancelFire != null && btnCancelFire.CheckIfTouch(pointer.position, uiCamera),
        // The same distance on the screen, however large the player has made the stick.
        CancelByDistance => (GetOffset(transform, pointer) * (Vector2)transform.localScale).magnitude > cancelFireArea,
        _ => false,
    };

    // After a moment, since a tap doesn't need the button.
    private IEnumerator ShowCancelButton()
    {
        yield return new WaitForSecondsRealtime(CancelButtonDelay);
        if (IsDown && ActsOnRelease && _cancelFireMode == CancelByButton)
        {
            btnCancelFire.Alive()?.SetVisible(true);
        }
    }
}
