using EngineApi.UI;

namespace Client.Ui;

/// <summary>A round image: a disc or a ring, or a part of one. Clicks beside its shape pass through, but only if it has a sprite.</summary>
public sealed class CircleImage : BaseImage
{
    private readonly List<Vector3> _innerVertices = [];
    private readonly List<Vector3> _outerVertices = [];

    private float _fillPercent = 1;
    private bool _fill = true;
    private float _thickness = 5;
    private int _segments = 20;

    /// <summary>How much of the full circle is drawn, 0 to 1; counter-clockwise from the right.</summary>
    public float fillPercent
    {
        get => _fillPercent;
        set => Change(ref _fillPercent, value);
    }

    /// <summary>False for a ring.</summary>
    public bool fill
    {
        get => _fill;
        set => Change(ref _fill, value);
    }

    /// <summary>Of the ring.</summary>
    public float thickness
    {
        get => _thickness;
        set => Change(ref _thickness, value);
    }

    /// <summary>The number of corners of the full circle.</summary>
    public int segements
    {
        get => _segments;
        set => Change(ref _segments, Math.Max(1, value));
    }

    public override bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera)
    {
        if (overrideSprite == null)
        {
            return true;
        }
        return RectTransformUtility.ScreenPointToLocalPointInRectangle(rectTransform, screenPoint, eventCamera, out var position)
            && Contains(position, _outerVertices, _innerVertices);
    }

    protected override void Update() => thickness = Mathf.Clamp(_thickness, 0, rectTransform.rect.width / 2);

    protected override void OnPopulateMesh(VertexHelper vh)
    {
        vh.Clear();
        _innerVertices.Clear();
        _outerVertices.Clear();
        var count = (int)(_fillPercent * _segments);
        var isWhole = _fillPercent == 1;
        if (_fill)
        {
            AddVertex(vh, Vector2.zero);
            for (var i = 0; i < count; i++)
            {
                _outerVertices.Add(AddVertex(vh, Corner(i, 0)));
            }
            for (var i = 1; i < count; i++)
            {
                vh.AddTriangle(i, 0, i + 1);
            }
            if (isWhole)
            {
                vh.AddTriangle(count, 0, 1);
            }
            return;
        }
        for (var i = 0; i < count; i++)
        {
            _innerVertices.Add(AddVertex(vh, Corner(i, _thickness)));
            _outerVertices.Add(AddVertex(vh, Corner(i, 0)));
        }
        for (var i = 0; i < (isWhole ? count : count - 1); i++)
        {
            var next = (i + 1) % count;
            vh.AddTriangle(2 * i + 1, 2 * i, 2 * next + 1);
            vh.AddTriangle(2 * i, 2 * next, 2 * next + 1);
        }
    }

    /// <summary>Inside an odd number of outlines: in the disc, or between the circles of the ring. A straight line closes partial ones.</summary>
    private static bool Contains(Vector2 point, List<Vector3> outer, List<Vector3> inner) => (RayCrossing(point, outer) + RayCrossing(point, inner)) % 2 == 1;

    /// <summary>How many edges a line from the point to the right crosses.</summary>
    private static int RayCrossing(Vector2 point, List<Vector3> vertices)
    {
        var crossings = 0;
        for (var i = 0; i < vertices.Count; i++)
        {
            var (a, b) = (vertices[i], vertices[(i + 1) % vertices.Count]);
            if (a.y <= point.y != b.y <= point.y && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
            {
                crossings++;
            }
        }
        return crossings;
    }

    private Vector2 Corner(int number, float inset)
    {
        var (sin, cos) = MathF.SinCos(number * 2 * MathF.PI / _segments);
        return new Vector2(cos, sin) * (rectTransform.rect.width * rectTransform.pivot.x - inset);
    }

    private Vector3 AddVertex(VertexHelper vh, Vector2 position)
    {
        var size = rectTransform.rect.size;
        var uv = overrideSprite.Alive() is { } shown ? shown.uv : default;
        vh.AddVert(position, color, uv.center + new Vector2(position.x * uv.width / size.x, position.y * uv.height / size.y));
        return position;
    }

    private void Change<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            SetVerticesDirty();
        }
    }
}
