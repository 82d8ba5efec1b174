using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>For a horizontal scroll view with one row of a grid: after a drag, the nearest child moves to the middle.</summary>
public class UICenterOnChild : ScriptBehaviour, IBeginDragHandler, IEndDragHandler
{
    private const float SmoothTime = 0.1f;
    private const float Tolerance = 0.01f;
    private const float MinVelocity = 1;

    private ScrollRect? _scroll;
    private RectTransform? _content;
    private GridLayoutGroup? _grid;

    /// <summary>For each child that was there at the start: where the content is when that child is in the middle.</summary>
    private float[]? _contentPositions;

    private float _target;
    private float _velocity;
    private float _previous;
    private bool _dragging;

    /// <summary>Called with the index of the chosen child.</summary>
    public Action<int>? onCenter { get; set; }

    /// <summary>Chooses a child. Despite the name, the content glides there.</summary>
    public void JumpTo(int index)
    {
        UpdateContentPositions();
        if (_contentPositions is not null && index >= 0 && index < _contentPositions.Length)
        {
            Choose(index);
        }
    }

    public void OnBeginDrag(PointerEventData? eventData) => _dragging = true;

    public void OnEndDrag(PointerEventData? eventData)
    {
        _dragging = false;
        UpdateContentPositions();
        if (_contentPositions is null)
        {
            return;
        }
        var (nearest, x) = (0, _content!.anchoredPosition.x);
        for (var i = 1; i < _contentPositions.Length; i++)
        {
            if (MathF.Abs(_contentPositions[i] - x) < MathF.Abs(_contentPositions[nearest] - x))
            {
                nearest = i;
            }
        }
        Choose(nearest);
    }

    protected override void Awake()
    {
        _scroll = GetComponent<ScrollRect>();
        if (_scroll == null)
        {
            Debug.LogError("CenterOnChild: No ScrollRect");
            return;
        }
        _content = _scroll.content;
        _grid = _content.Alive()?.GetComponent<GridLayoutGroup>();
        if (_grid == null)
        {
            Debug.LogError("CenterOnChild: No GridLayoutGroup on the ScrollRect's content");
            return;
        }
        // Only this component decides where the content stops.
        _scroll.movementType = ScrollRect.MovementType.Unrestricted;
        _scroll.inertia = false;
    }

    protected override void LateUpdate()
    {
        if (_content == null)
        {
            return;
        }
        UpdateContentPositions();
        var (position, seconds) = (_content.anchoredPosition, Time.unscaledDeltaTime);
        if (_dragging)
        {
            _velocity = seconds > 0 ? Mathf.Lerp(_velocity, (position.x - _previous) / seconds, 10 * seconds) : _velocity;
        }
        else if (MathF.Abs(_target - position.x) >= Tolerance || _velocity != 0)
        {
            position.x = Mathf.SmoothDamp(position.x, _target, ref _velocity, SmoothTime, float.PositiveInfinity, seconds);
            _velocity = MathF.Abs(_velocity) < MinVelocity ? 0 : _velocity;
            _content.anchoredPosition = position;
        }
        _previous = position.x;
    }

    /// <summary>If the view is hidden during a drag, there is no event for its end.</summary>
    protected override void OnDisable() => _dragging = false;

    private void Choose(int index)
    {
        _target = _contentPositions![index];
        onCenter?.Invoke(index);
    }

    private void UpdateContentPositions()
    {
        if (_contentPositions is not null || _grid == null)
        {
            return;
        }
        _contentPositions = new float[Math.Max(1, _content!.childCount)];
        var width = ((RectTransform)transform).rect.width;
        var first = (width - _grid.cellSize.x) / 2 - (_grid.padding?.left ?? 0);
        for (var i = 0; i < _contentPositions.Length; i++)
        {
            _contentPositions[i] = first - i * (_grid.cellSize.x + _grid.spacing.x);
        }
    }
}
