using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi;

/// <summary>
/// The rectangle of an object in a user interface. Its corners are relative to points of the parent's rectangle, the anchors, so that it
/// adapts to the parent's size. The members that can only be set are short forms for templates; docs/ui.md lists them.
/// </summary>
public sealed class RectTransform : Transform
{
    public enum Axis
    {
        Horizontal,
        Vertical,
    }

    public enum Edge
    {
        Left,
        Right,
        Top,
        Bottom,
    }

    private Vector2 _anchorMin = new(0.5f, 0.5f);
    private Vector2 _anchorMax = new(0.5f, 0.5f);
    private Vector2 _pivot = new(0.5f, 0.5f);
    private Vector2 _sizeDelta = new(100, 100);
    private Vector2 _anchoredPosition;
    private Vector2 _size = new(100, 100);
    private Canvas? _canvas;
    private int _canvasTreeVersion = -1;

    /// <summary>The rectangle in its own space: the pivot is at 0, 0.</summary>
    public Rect rect => new(-_size.x * _pivot.x, -_size.y * _pivot.y, _size.x, _size.y);

    /// <summary>The lower left anchor, as a fraction of the parent's rectangle.</summary>
    public Vector2 anchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    /// <summary>The upper right anchor, as a fraction of the parent's rectangle.</summary>
    public Vector2 anchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    /// <summary>The point that is positioned, and around which the rectangle is turned and scaled; a fraction of the rectangle.</summary>
    public Vector2 pivot
    {
        get => _pivot;
        set
        {
            if (_pivot != value)
            {
                _pivot = value;
                UpdateRect(pivotMoved: true);
            }
        }
    }

    /// <summary>The size minus the distance between the anchors: with both at one point, the size itself.</summary>
    public Vector2 sizeDelta
    {
        get => _sizeDelta;
        set => Set(ref _sizeDelta, value);
    }

    /// <summary>The position of the pivot, relative to the anchors.</summary>
    public Vector2 anchoredPosition
    {
        get => _anchoredPosition;
        set => Set(ref _anchoredPosition, value);
    }

    public Vector3 anchoredPosition3D
    {
        get => new(_anchoredPosition.x, _anchoredPosition.y, localPosition.z);
        set
        {
            anchoredPosition = new Vector2(value.x, value.y);
            if (localPosition.z != value.z)
            {
                SetLocalPosition(new Vector3(localPosition.x, localPosition.y, value.z));
            }
        }
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    [NotCloned]
    public Vector2 offsetMin
    {
        get => _anchoredPosition - Vector2.Scale(_sizeDelta, _pivot);
        set
        {
            var change = value - offsetMin;
            _sizeDelta -= change;
            _anchoredPosition += Vector2.Scale(change, Vector2.one - _pivot);
            UpdateRect(pivotMoved: false);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    [NotCloned]
    public Vector2 offsetMax
    {
        get => _anchoredPosition + Vector2.Scale(_sizeDelta, Vector2.one - _pivot);
        set
        {
            var change = value - offsetMax;
            _sizeDelta += change;
            _anchoredPosition += Vector2.Scale(change, _pivot);
            UpdateRect(pivotMoved: false);
        }
    }

    /// <summary>Sets both anchors and the pivot, and resets the position. Where the anchors differ, the rectangle fills the parent.</summary>
    public RectAnchor anchor
    {
        set
        {
            var (left, right) = GetAnchorRange(value, RectAnchor.Left, RectAnchor.Right);
            var (bottom, top) = GetAnchorRange(value, RectAnchor.Bottom, RectAnchor.Top);
            _anchorMin = new Vector2(left, bottom);
            _anchorMax = new Vector2(right, top);
            _pivot = (_anchorMin + _anchorMax) / 2;
            _anchoredPosition = Vector2.zero;
            _sizeDelta = new Vector2(left == right ? _sizeDelta.x : 0, bottom == top ? _sizeDelta.y : 0);
            UpdateRect(pivotMoved: true);
        }
    }

    public Vector2 at
    {
        set => anchoredPosition = value;
    }

    public Vector2 size
    {
        set => sizeDelta = new Vector2(
            _anchorMin.x == _anchorMax.x ? value.x : _sizeDelta.x,
            _anchorMin.y == _anchorMax.y ? value.y : _sizeDelta.y);
    }

    public RectOffset margin
    {
        set
        {
            var (min, max) = (offsetMin, offsetMax);
            if (_anchorMin.x != _anchorMax.x)
            {
                (min.x, max.x) = (value.left, -value.right);
            }
            if (_anchorMin.y != _anchorMax.y)
            {
                (min.y, max.y) = (value.bottom, -value.top);
            }
            (offsetMin, offsetMax) = (min, max);
        }
    }

    /// <summary>The canvas that draws it; looked up again after changes of the tree.</summary>
    internal Canvas? canvas
    {
        get
        {
            if (_canvasTreeVersion != Canvas.treeVersion)
            {
                _canvasTreeVersion = Canvas.treeVersion;
                _canvas = gameObject.GetComponent<Canvas>() is { isActiveAndEnabled: true } own ? own : FindParentCanvas();
            }
            return _canvas;
        }
    }

    internal Vector2 rectSize => _size;

    /// <summary>Needed by scripts only: rectangles are always up to date.</summary>
    public void ForceUpdateRectTransforms() => UpdateRect(pivotMoved: false);

    /// <summary>Lower left, upper left, upper right, lower right, in its own space.</summary>
    public void GetLocalCorners(Vector3[] fourCornersArray)
    {
        var area = rect;
        fourCornersArray[0] = new Vector3(area.xMin, area.yMin);
        fourCornersArray[1] = new Vector3(area.xMin, area.yMax);
        fourCornersArray[2] = new Vector3(area.xMax, area.yMax);
        fourCornersArray[3] = new Vector3(area.xMax, area.yMin);
    }

    /// <summary>Like <see cref="GetLocalCorners"/>, but in the world: on an overlay canvas, world positions are screen pixels.</summary>
    public void GetWorldCorners(Vector3[] fourCornersArray)
    {
        GetLocalCorners(fourCornersArray);
        for (var i = 0; i < 4; i++)
        {
            fourCornersArray[i] = TransformPoint(fourCornersArray[i]);
        }
    }

    /// <summary>Anchors it to one side of the parent, with this distance and this size.</summary>
    public void SetInsetAndSizeFromParentEdge(Edge edge, float inset, float size)
    {
        var axis = edge is Edge.Top or Edge.Bottom ? 1 : 0;
        var atEnd = edge is Edge.Top or Edge.Right;
        var anchorFraction = atEnd ? 1 : 0;
        _anchorMin[axis] = anchorFraction;
        _anchorMax[axis] = anchorFraction;
        _sizeDelta[axis] = size;
        _anchoredPosition[axis] = atEnd ? -inset - size * (1 - _pivot[axis]) : inset + size * _pivot[axis];
        UpdateRect(pivotMoved: false);
    }

    public void SetSizeWithCurrentAnchors(Axis axis, float size)
    {
        var i = axis == Axis.Horizontal ? 0 : 1;
        var delta = _sizeDelta;
        delta[i] = size - ParentSize[i] * (_anchorMax[i] - _anchorMin[i]);
        sizeDelta = delta;
    }

    private protected override void OnLocalPositionSet()
    {
        var newPosition = localPosition;
        _anchoredPosition = new Vector2(newPosition.x, newPosition.y) - AnchorPoint;
    }

    private protected override void OnParentChanged()
    {
        Canvas.IncrementTreeVersion();
        gameObject.GetComponent<Canvas>()?.ApplyRenderMode();
        UpdateRect(pivotMoved: false);
    }

    private protected override void OnChildrenChanged()
    {
        Canvas.IncrementTreeVersion();
        canvas?.SetDirty();
        LayoutRebuilder.MarkLayoutForRebuild(this);
    }

    private protected override void OnMoved() => canvas?.SetDirty();

    private protected override void OnActivated() => OnActiveChanged();

    private protected override void OnDeactivated() => OnActiveChanged();

    private void OnActiveChanged()
    {
        Canvas.IncrementTreeVersion();
        if (parent is RectTransform { isDestroyed: false } parentRect)
        {
            parentRect.canvas?.SetDirty();
            LayoutRebuilder.MarkLayoutForRebuild(parentRect);
        }
    }

    private Vector2 ParentSize => parent is RectTransform parentRect ? parentRect._size : Vector2.zero;

    /// <summary>The point between the anchors to which <see cref="anchoredPosition"/> is relative, in the parent's space.</summary>
    private Vector2 AnchorPoint
    {
        get
        {
            if (parent is not RectTransform parentRect)
            {
                return Vector2.zero;
            }
            var between = _anchorMin + Vector2.Scale(_anchorMax - _anchorMin, _pivot);
            return Vector2.Scale(parentRect._size, between - parentRect._pivot);
        }
    }

    private static (float Min, float Max) GetAnchorRange(RectAnchor value, RectAnchor low, RectAnchor high) =>
        (value.HasFlag(low), value.HasFlag(high)) switch
        {
            (true, true) => (0, 1),
            (true, false) => (0, 0),
            (false, true) => (1, 1),
            _ => (0.5f, 0.5f),
        };

    private Canvas? FindParentCanvas()
    {
        for (var ancestor = parent; ancestor is not null; ancestor = ancestor.parent)
        {
            if (ancestor is RectTransform parentRect)
            {
                return parentRect.canvas;
            }
        }
        return null;
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        // Compared exactly: the == operator of vectors would ignore the small steps of a slow movement.
        if (field.x != value.x || field.y != value.y)
        {
            field = value;
            UpdateRect(pivotMoved: false);
        }
    }

    /// <summary>Calculates the size and the position, and updates the children after a change.</summary>
    private void UpdateRect(bool pivotMoved)
    {
        var size = _sizeDelta + Vector2.Scale(ParentSize, _anchorMax - _anchorMin);
        var newPosition = AnchorPoint + _anchoredPosition;
        if (newPosition.x != localPosition.x || newPosition.y != localPosition.y)
        {
            SetLocalPosition(new Vector3(newPosition.x, newPosition.y, localPosition.z));
        }
        if (!pivotMoved && size.x == _size.x && size.y == _size.y)
        {
            return;
        }
        _size = size;
        // Indexed loops, since listeners may change the tree.
        for (var i = 0; i < childCount; i++)
        {
            (GetChild(i) as RectTransform)?.UpdateRect(pivotMoved: false);
        }
        if (!gameObject.activeInHierarchy)
        {
            return;
        }
        canvas?.SetDirty();
        for (var i = 0; i < gameObject.components.Count; i++)
        {
            if (gameObject.components[i] is UIBehaviour { isAwake: true } element)
            {
                element.OnRectTransformDimensionsChange();
            }
        }
    }
}
