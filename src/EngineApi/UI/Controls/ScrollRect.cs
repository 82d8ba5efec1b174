using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Scrolls content that is larger than its viewport: by dragging, with the wheel, with scroll bars.</summary>
[RequireComponent(typeof(RectTransform))]
public partial class ScrollRect : UIBehaviour, IInitializePotentialDragHandler, IBeginDragHandler, IEndDragHandler, IDragHandler, IScrollHandler,
    ICanvasElement, ILayoutElement, ILayoutGroup
{
    /// <summary>Anything slower counts as standing still, in units per second.</summary>
    private const float MinVelocity = 1;

    /// <summary>The space that stays visible around the selected control, for its focus frame.</summary>
    private const float FrameWidth = 12;

    public enum MovementType
    {
        Unrestricted = 0,
        Elastic = 1,
        Clamped = 2,
    }

    [Serializable]
    public class ScrollRectEvent : EngineEvent<Vector2>;

    /// <summary>A rectangle that is stored by its corners, so that a very long list is still exact at its ends.</summary>
    private readonly record struct Extent(Vector2 min, Vector2 max)
    {
        public Vector2 size => max - min;
    }

    private RectTransform? _content;
    private RectTransform? _viewport;
    private Vector2 _velocity;
    private Vector2 _pointerStart;
    private Vector2 _contentStart;
    private Vector2 _previousPosition;
    private Extent _previousContent;
    private Extent _previousView;
    private bool _dragging;
    private GameObject? _lastSelected;

    public RectTransform? content
    {
        get => _content == null ? null : _content;
        set => _content = value;
    }

    public bool horizontal
    {
        get;
        set
        {
            field = value;
            SetDirty();
        }
    } = true;

    public bool vertical
    {
        get;
        set
        {
            field = value;
            SetDirty();
        }
    } = true;

    public MovementType movementType { get; set; } = MovementType.Elastic;

    /// <summary>Roughly the seconds that content needs for half the way back after it was pulled too far.</summary>
    public float elasticity { get; set; } = 0.1f;

    /// <summary>Whether the content glides on when it is let go.</summary>
    public bool inertia { get; set; } = true;

    /// <summary>The fraction of its speed that the content keeps after a second.</summary>
    public float decelerationRate { get; set; } = 0.135f;

    /// <summary>How far a step of the wheel moves the content.</summary>
    public float scrollSensitivity { get; set; } = 40;

    /// <summary>The ScrollRect's own rectangle unless set.</summary>
    public RectTransform? viewport
    {
        get => _viewport == null ? null : _viewport;
        set
        {
            _viewport = value;
            SetDirty();
        }
    }

    /// <summary>Raised with the new normalized position.</summary>
    public ScrollRectEvent? onValueChanged { get; set; } = new();

    /// <summary>In units per second.</summary>
    [NotCloned]
    public Vector2 velocity
    {
        get => _velocity;
        set => _velocity = value;
    }

    /// <summary>0 at the left and at the bottom, 1 at the right and at the top; beyond that while it is pulled too far.</summary>
    [NotCloned]
    public Vector2 normalizedPosition
    {
        get => new(horizontalNormalizedPosition, verticalNormalizedPosition);
        set
        {
            SetNormalizedPosition(value.x, 0);
            SetNormalizedPosition(value.y, 1);
        }
    }

    [NotCloned]
    public float horizontalNormalizedPosition
    {
        get => GetNormalizedPosition(0);
        set => SetNormalizedPosition(value, 0);
    }

    [NotCloned]
    public float verticalNormalizedPosition
    {
        get => GetNormalizedPosition(1);
        set => SetNormalizedPosition(value, 1);
    }

    public virtual float minWidth => -1;

    public virtual float preferredWidth => -1;

    public virtual float flexibleWidth => -1;

    public virtual float minHeight => -1;

    public virtual float preferredHeight => -1;

    public virtual float flexibleHeight => -1;

    public virtual int layoutPriority => -1;

    /// <summary>
    /// The space for rows that a virtualized list hasn't built at present, beyond the content's lower left corner. Limits, positions and scroll bars include
    /// it.
    /// </summary>
    protected Vector2 hiddenAtMin { get; set; }

    /// <summary>Like <see cref="hiddenAtMin"/>, but beyond the upper right corner.</summary>
    protected Vector2 hiddenAtMax { get; set; }

    /// <summary>The fraction of a pull beyond the edge that the content follows at first.</summary>
    protected float stretch { get; set; } = 0.55f;

    protected bool isDragged => _dragging;

    protected RectTransform viewRect => viewport ?? (RectTransform)transform;

    /// <summary>False also while there is no content.</summary>
    public override bool IsActive() => base.IsActive() && _content != null;

    public virtual void StopMovement() => _velocity = Vector2.zero;

    public virtual void OnScroll(PointerEventData? eventData)
    {
        if (!IsActive() || eventData is null)
        {
            return;
        }
        // Scroll deltas below 0 mean down and to the right. Content that scrolls along a single axis follows the larger of the two.
        var delta = new Vector2(eventData.scrollDelta.x, -eventData.scrollDelta.y);
        if (vertical && !horizontal)
        {
            delta = new Vector2(0, MathF.Abs(delta.x) > MathF.Abs(delta.y) ? -delta.x : delta.y);
        }
        else if (horizontal && !vertical)
        {
            delta = new Vector2(MathF.Abs(delta.y) > MathF.Abs(delta.x) ? -delta.y : delta.x, 0);
        }
        var position = _content!.anchoredPosition + delta * scrollSensitivity;
        if (movementType != MovementType.Unrestricted)
        {
            position += GetOffsetToEdges(position - _content.anchoredPosition);
        }
        _velocity = Vector2.zero;
        SetContentAnchoredPosition(position);
    }

    public virtual void OnInitializePotentialDrag(PointerEventData? eventData)
    {
        if (eventData is null or { button: PointerEventData.InputButton.Left })
        {
            _velocity = Vector2.zero;
        }
    }

    public virtual void OnBeginDrag(PointerEventData? eventData)
    {
        if (eventData is not { button: PointerEventData.InputButton.Left } || !IsActive())
        {
            return;
        }
        RectTransformUtility.ScreenPointToLocalPointInRectangle(viewRect, eventData.position, eventData.pressEventCamera, out _pointerStart);
        _contentStart = _content!.anchoredPosition;
        _dragging = true;
    }

    public virtual void OnEndDrag(PointerEventData? eventData)
    {
        if (eventData is null or { button: PointerEventData.InputButton.Left })
        {
            _dragging = false;
        }
    }

    public virtual void OnDrag(PointerEventData? eventData)
    {
        if (!_dragging || eventData is not { button: PointerEventData.InputButton.Left } || !IsActive()
            || !RectTransformUtility.ScreenPointToLocalPointInRectangle(viewRect, eventData.position, eventData.pressEventCamera, out var pointer))
        {
            return;
        }
        var position = _contentStart + pointer - _pointerStart;
        var offsetToEdges = GetOffsetToEdges(position - _content!.anchoredPosition);
        position += offsetToEdges;
        if (movementType == MovementType.Elastic)
        {
            // The further the content is pulled, the stronger it resists.
            var view = viewRect.rectSize;
            position -= new Vector2(GetStretchOffset(offsetToEdges.x, view.x), GetStretchOffset(offsetToEdges.y, view.y));
        }
        SetContentAnchoredPosition(position);
    }

    public virtual void Rebuild(CanvasUpdate stage)
    {
        if (stage == CanvasUpdate.PostLayout && IsActive())
        {
            LayOutScrollbars();
            StorePreviousState();
        }
    }

    public virtual void LayoutComplete()
    {
    }

    public virtual void GraphicUpdateComplete()
    {
    }

    public virtual void CalculateLayoutInputHorizontal()
    {
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    public virtual void SetLayoutHorizontal()
    {
        if (_content != null)
        {
            LayOutScrollbars();
        }
    }

    public virtual void SetLayoutVertical()
    {
        if (_content != null)
        {
            LayOutScrollbars();
        }
    }

    /// <summary>
    /// Moves the content without counting it as a movement: a drag continues from there, and the velocity doesn't change. For lists that replace their rows
    /// while they scroll.
    /// </summary>
    protected void ShiftContent(Vector2 offset)
    {
        _content!.anchoredPosition += offset;
        _contentStart += offset;
        _previousPosition += offset;
    }

    protected virtual void SetContentAnchoredPosition(Vector2 position)
    {
        var now = _content!.anchoredPosition;
        position = new Vector2(horizontal ? position.x : now.x, vertical ? position.y : now.y);
        if (position.x != now.x || position.y != now.y)
        {
            _content.anchoredPosition = position;
        }
    }

    protected override void OnEnable()
    {
        SetScrollbar(ref _horizontalScrollbar, _horizontalScrollbar, MoveHorizontally);
        SetScrollbar(ref _verticalScrollbar, _verticalScrollbar, MoveVertically);
        UIModule.current?.QueueLayoutRebuild(this);
    }

    protected override void OnDisable()
    {
        _horizontalScrollbar?.onValueChanged?.RemoveListener(MoveHorizontally);
        _verticalScrollbar?.onValueChanged?.RemoveListener(MoveVertically);
        _dragging = false;
        _velocity = Vector2.zero;
        SetDirty();
    }

    protected internal override void OnRectTransformDimensionsChange() => SetDirty();

    protected internal override void LateUpdate()
    {
        if (_content == null)
        {
            return;
        }
        FollowSelection();
        var seconds = Time.unscaledDeltaTime;
        var offsetToEdges = GetOffsetToEdges(Vector2.zero);
        if (!_dragging && (offsetToEdges != Vector2.zero || _velocity != Vector2.zero))
        {
            MoveReleasedContent(offsetToEdges, seconds);
        }
        var moved = _content.anchoredPosition - _previousPosition;
        if (_dragging && inertia && seconds > 0)
        {
            _velocity = Vector2.Lerp(_velocity, moved / seconds, seconds * 10);
        }
        var resized = GetContentBounds().size != _previousContent.size || GetViewBounds().size != _previousView.size;
        if (resized)
        {
            LayOutScrollbars();
        }
        if (resized || moved != Vector2.zero || !GetContentBounds().Equals(_previousContent))
        {
            UpdateScrollbars(offsetToEdges);
            StorePreviousState();
            onValueChanged?.Invoke(normalizedPosition);
        }
    }

    /// <summary>Whether at least the middle of the part is visible.</summary>
    internal bool IsVisible(RectTransform part) => viewRect.rect.Contains(viewRect.InverseTransformPoint(part.TransformPoint(part.rect.center)));

    /// <summary>Scrolls to the control that the keyboard has selected.</summary>
    private void FollowSelection()
    {
        var selected = EventSystem.current?.currentSelectedGameObject;
        if (ReferenceEquals(selected, _lastSelected))
        {
            return;
        }
        _lastSelected = selected;
        if (selected?.transform is not RectTransform target || !target.IsChildOf(_content!) || !EventSystem.isUsingKeys)
        {
            return;
        }
        var view = viewRect.rect;
        var partBounds = CanvasMesh.GetBoundingBox(target.rect, viewRect.worldToLocalMatrix * target.worldMatrix);
        var shift = new Vector2(
            GetRevealOffset(partBounds.xMin - FrameWidth, partBounds.xMax + FrameWidth, view.xMin, view.xMax),
            GetRevealOffset(partBounds.yMin - FrameWidth, partBounds.yMax + FrameWidth, view.yMin, view.yMax));
        _velocity = Vector2.zero;
        SetContentAnchoredPosition(_content!.anchoredPosition + shift + GetOffsetToEdges(shift));
    }

    private static float GetRevealOffset(float min, float max, float viewMin, float viewMax) =>
        min < viewMin ? viewMin - min : max > viewMax ? viewMax - max : 0;

    private float GetStretchOffset(float offsetToEdges, float view) =>
        offsetToEdges == 0 || view <= 0 ? 0 : (1 - 1 / (MathF.Abs(offsetToEdges) * stretch / view + 1)) * view * MathF.Sign(offsetToEdges);

    private void MoveReleasedContent(Vector2 offsetToEdges, float seconds)
    {
        var position = _content!.anchoredPosition;
        for (var axis = 0; axis < 2; axis++)
        {
            if (movementType == MovementType.Elastic && offsetToEdges[axis] != 0)
            {
                var speed = _velocity[axis];
                position[axis] = Mathf.SmoothDamp(position[axis], position[axis] + offsetToEdges[axis], ref speed, elasticity, float.PositiveInfinity, seconds);
                _velocity[axis] = MathF.Abs(speed) < MinVelocity ? 0 : speed;
                if (_velocity[axis] == 0 && MathF.Abs(offsetToEdges[axis]) < 0.5f)
                {
                    position[axis] = _content.anchoredPosition[axis] + offsetToEdges[axis];
                }
            }
            else if (inertia)
            {
                _velocity[axis] *= MathF.Pow(decelerationRate, seconds);
                _velocity[axis] = MathF.Abs(_velocity[axis]) < MinVelocity ? 0 : _velocity[axis];
                position[axis] += _velocity[axis] * seconds;
            }
            else
            {
                _velocity[axis] = 0;
            }
        }
        if (movementType == MovementType.Clamped)
        {
            position += GetOffsetToEdges(position - _content.anchoredPosition);
        }
        SetContentAnchoredPosition(position);
    }

    private void SetDirty()
    {
        // Constructors call this too.
        if (isAwake)
        {
            LayoutRebuilder.MarkLayoutForRebuild((RectTransform)transform);
        }
    }

    private void StorePreviousState() =>
        (_previousPosition, _previousContent, _previousView) = (_content!.anchoredPosition, GetContentBounds(), GetViewBounds());

    private Extent GetViewBounds() => new(viewRect.rect.min, viewRect.rect.max);

    /// <summary>The content in the viewport's space, including its hidden parts.</summary>
    private Extent GetContentBounds()
    {
        var toView = _content!.parent == viewRect ? Matrix4x4.identity : viewRect.worldToLocalMatrix * _content.parent!.worldMatrix;
        var box = CanvasMesh.GetBoundingBox(_content.rect, toView * Matrix4x4.TRS(_content.localPosition, _content.localRotation, _content.localScale));
        return new Extent(box.min - hiddenAtMin, box.max + hiddenAtMax);
    }

    /// <summary>The offset that would bring the content back within the limits after a move by the delta.</summary>
    private Vector2 GetOffsetToEdges(Vector2 delta)
    {
        if (movementType == MovementType.Unrestricted)
        {
            return Vector2.zero;
        }
        var (view, contentBounds) = (GetViewBounds(), GetContentBounds());
        return new Vector2(
            horizontal ? GetOffsetOnAxis(view.min.x, view.max.x, contentBounds.min.x + delta.x, contentBounds.max.x + delta.x, _content!.pivot.x) : 0,
            vertical ? GetOffsetOnAxis(view.min.y, view.max.y, contentBounds.min.y + delta.y, contentBounds.max.y + delta.y, _content!.pivot.y) : 0);
    }

    private static float GetOffsetOnAxis(float viewMin, float viewMax, float min, float max, float pivot)
    {
        var freeSpace = viewMax - viewMin - (max - min);
        if (freeSpace > 0)
        {
            // Content smaller than the view stays at the side of its pivot.
            return viewMin + freeSpace * pivot - min;
        }
        return max < viewMax - 0.001f ? viewMax - max : min > viewMin + 0.001f ? viewMin - min : 0;
    }

    private float GetNormalizedPosition(int axis)
    {
        if (_content == null)
        {
            return 0;
        }
        var (view, contentBounds) = (GetViewBounds(), GetContentBounds());
        var overflow = contentBounds.size[axis] - view.size[axis];
        if (overflow <= 0.001f)
        {
            return view.min[axis] > contentBounds.min[axis] ? 1 : 0;
        }
        return (view.min[axis] - contentBounds.min[axis]) / overflow;
    }

    private void SetNormalizedPosition(float value, int axis)
    {
        if (_content == null || !float.IsFinite(value))
        {
            return;
        }
        var (view, contentBounds) = (GetViewBounds(), GetContentBounds());
        var overflow = contentBounds.size[axis] - view.size[axis];
        var change = view.min[axis] - value * overflow - contentBounds.min[axis];
        if (MathF.Abs(change) > 0.01f)
        {
            var position = _content.anchoredPosition;
            position[axis] += change;
            _content.anchoredPosition = position;
            _velocity[axis] = 0;
        }
    }

    Transform? ICanvasElement.transform => transform;
}
