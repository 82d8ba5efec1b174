using Client.Core;
using Client.Data;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Player;

/// <summary>A round control for a finger or the mouse: a button, or a stick whose knob follows within a radius. It needs a canvas with a camera.</summary>
public abstract class TouchStick<T> : SceneSingleton<T>, IPointerDownHandler, IDragHandler, IPointerUpHandler where T : TouchStick<T>
{
    /// <summary>The background on which the knob moves.</summary>
    public Image? mImgBg;

    /// <summary>The knob.</summary>
    public Image? mImgCenter;

    /// <summary>How far the knob goes.</summary>
    public float mRadius = 45;

    /// <summary>If false, the stick jumps to where it is pressed.</summary>
    public bool FixedBackGround;

    /// <summary>Played when the stick is pressed.</summary>
    public Animator? uiAni;

    [NotCloned] protected Camera? uiCamera { get; private set; }

    public abstract void OnPointerDown(PointerEventData eventData);

    public abstract void OnDrag(PointerEventData eventData);

    public abstract void OnPointerUp(PointerEventData? eventData);

    protected override void Start() => uiCamera = Utils.GetUICamera(transform);

    /// <summary>0 is to the right, 90 up.</summary>
    protected static float GetAngle(Vector2 pull)
    {
        var angle = MathF.Atan2(pull.y, pull.x) * Mathf.Rad2Deg;
        return angle < 0 ? angle + 360 : angle;
    }

    /// <summary>The vector from the middle of an object to a pointer, in the object's own units.</summary>
    protected Vector2 GetOffset(Transform target, PointerEventData pointer)
    {
        var area = (RectTransform)target;
        return RectTransformUtility.ScreenPointToLocalPointInRectangle(area, pointer.position, uiCamera, out var local)
            ? local - area.rect.center
            : Vector2.zero;
    }

    /// <summary>On a press, moves the stick to the finger unless its position is fixed.</summary>
    protected void MoveToFinger(PointerEventData pointer)
    {
        if (!FixedBackGround)
        {
            transform.position += transform.TransformVector(GetOffset(transform, pointer));
        }
    }

    protected void PlayPressAnimation()
    {
        // Devices of the lowest class do without it.
        if (uiAni != null && !DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            uiAni.Play("UIMovement");
        }
    }

    /// <summary>Moves a knob, which is anchored in the middle of the stick.</summary>
    protected void MoveKnob(Image? knob, Vector2 pull)
    {
        if (knob != null)
        {
            knob.rectTransform.anchoredPosition = Vector2.ClampMagnitude(pull, mRadius);
        }
    }
}
