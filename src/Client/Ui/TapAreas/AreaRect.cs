namespace Client.Ui;

/// <summary>A screen area that reports taps to its owner.</summary>
public sealed class AreaRect
{
    private readonly Rect _rect;
    private readonly bool _reportsTapsOutside;
    private readonly Action<bool>? _callback;

    /// <summary>Uses the current area of the element and ignores later movements.</summary>
    /// <param name="allNotice">Also reports taps outside.</param>
    public AreaRect(Transform transform, Action<bool>? callback, bool allNotice)
    {
        if (transform is not RectTransform element)
        {
            Debug.LogError("AreaRect component must be RectTransform");
            return;
        }
        var (scale, rect) = (element.lossyScale, element.rect);
        _rect = new Rect(element.position.x + rect.x * scale.x, element.position.y + rect.y * scale.y, rect.width * scale.x, rect.height * scale.y);
        (_callback, _reportsTapsOutside) = (callback, allNotice);
    }

    /// <param name="rect">In pixels from the lower left corner.</param>
    public AreaRect(Rect rect, Action<bool>? callback, bool allNotice) => (_rect, _callback, _reportsTapsOutside) = (rect, callback, allNotice);

    /// <param name="design">The size of the screen that <paramref name="rect"/> was made for.</param>
    public AreaRect(Rect rect, Vector2 design, Action<bool>? callback, bool allNotice)
        : this(Scale(rect, Screen.width / design.x, Screen.height / design.y), callback, allNotice)
    {
    }

    public int id { get; internal set; }

    /// <summary>The area is removed after the first tap inside.</summary>
    public bool UseOnce { get; set; }

    public bool IsContain(Vector3 point) => _rect.Contains((Vector2)point);

    public void OnClick(Vector2 point)
    {
        if (IsContain(point))
        {
            _callback?.Invoke(true);
            if (UseOnce)
            {
                AreaClick.Ins.CancelCheck(id);
            }
        }
        else if (_reportsTapsOutside)
        {
            _callback?.Invoke(false);
        }
    }

    private static Rect Scale(Rect rect, float x, float y) => new(rect.x * x, rect.y * y, rect.width * x, rect.height * y);
}
