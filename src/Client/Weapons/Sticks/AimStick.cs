using System.Collections;
using Client.Core;
using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Weapons;

/// <summary>
/// A stick for aiming, whose middle means straight ahead. Moving back to the middle, or releasing it where the player has chosen, cancels the action.
/// </summary>
public abstract class AimStick<T> : TouchStick<T> where T : AimStick<T>
{
    /// <summary>The preference that says how a shot is cancelled.</summary>
    private const string CancelPreference = "OperationCancelFire";
    private const int ByButton = 1;
    private const int ByDistance = 2;
    private const float ButtonDelay = 0.3f;

    public BtnCancelFire? btnCancelFire;

    /// <summary>Releasing the finger farther from the stick than this cancels the action, if the player has chosen so.</summary>
    public float cancelFireArea = 225;

    /// <summary>Shown while releasing the stick would cancel the action.</summary>
    public GameObject? cancelFireAni;

    private int _cancelFireMode = ByButton;
    private bool _hasLeftMiddle;
    private bool _isInMiddle = true;

    /// <summary>Where it aims.</summary>
    [NotCopied] public Quaternion rotationAim { get; protected set; } = Aiming.At(0);

    public bool IsDown { get; private set; }

    /// <summary>0 is to the right, 90 up.</summary>
    protected float mAngle { get; private set; }

    protected bool isForward { get; private set; }

    protected abstract float MiddleRadius { get; }

    /// <summary>Shown while the finger is outside of the middle.</summary>
    protected abstract Image? OutsideMark { get; }

    /// <summary>True if there is an action to cancel.</summary>
    protected abstract bool CanTakeBack { get; }

    protected static PlayerRootScript? Player => PlayerRootScript.self;

    private bool HasComeBack => _hasLeftMiddle && _isInMiddle;

    public void SyncCancelFireMode() => _cancelFireMode = Preferences.GetInt(CancelPreference, ByButton);

    public void ShakePhone() => Vibration.Light();

    protected override void Start()
    {
        base.Start();
        SyncCancelFireMode();
        HideCancelling();
    }

    protected void Press(PointerEventData eventData)
    {
        IsDown = true;
        ComeTo(eventData);
        PlayPress();
        (_hasLeftMiddle, _isInMiddle) = (false, true);
        StopAllCoroutines();
        if (_cancelFireMode == ByButton && CanTakeBack)
        {
            StartCoroutine(OfferButton());
        }
    }

    /// <summary>Reads the finger; true if releasing it now would cancel the action.</summary>
    protected bool Pull(PointerEventData eventData, out Vector2 pull)
    {
        pull = From(transform, eventData);
        mAngle = AngleOf(pull);
        rotationAim = Aiming.At(mAngle);
        isForward = pull.magnitude < MiddleRadius;
        if (!CanTakeBack)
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
        isForward &= !HasComeBack;
        var isOnPlace = IsOnCancelPlace(eventData);
        cancelFireAni.Alive()?.SetActive(HasComeBack || isOnPlace && _cancelFireMode == ByDistance);
        return HasComeBack || isOnPlace;
    }

    /// <summary>Ends the press; true if that cancels the action. Without a pointer only its earlier movement counts.</summary>
    protected bool EndPull(PointerEventData? eventData)
    {
        var isTakenBack = CanTakeBack && (HasComeBack || eventData is not null && IsOnCancelPlace(eventData));
        Drop();
        return isTakenBack;
    }

    /// <summary>Releases the stick.</summary>
    protected void Drop()
    {
        IsDown = false;
        HideCancelling();
    }

    protected void HideCancelling()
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

    private bool IsOnCancelPlace(PointerEventData pointer) => _cancelFireMode switch
    {
        ByButton => btnCancelFire != null && btnCancelFire.CheckIfTouch(pointer.position, uiCamera),
        // The same distance on the screen, however large the player has made the stick.
        ByDistance => (From(transform, pointer) * (Vector2)transform.localScale).magnitude > cancelFireArea,
        _ => false,
    };

    // Not for a tap, which doesn't need the button.
    private IEnumerator OfferButton()
    {
        yield return new WaitForSecondsRealtime(ButtonDelay);
        if (IsDown && CanTakeBack && _cancelFireMode == ByButton)
        {
            btnCancelFire.Alive()?.SetVisible(true);
        }
    }
}
