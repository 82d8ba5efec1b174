using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A cell of an <see cref="LGrid"/> that its script table fills, by <c>OnViewShow(index)</c>.</summary>
public class RecycleViewItemForLua : UILuaComponent, IRecycleItem
{
    private LuaFunction? _onViewShow;
    private bool _fitsContent;

    public RectTransform rectTransform => (RectTransform)transform;

    protected int index { get; private set; }

    /// <summary>From the upper left corner to the pivot.</summary>
    private Vector2 PivotOffset
    {
        get
        {
            var (pivot, size) = (rectTransform.pivot, rectTransform.sizeDelta);
            return new Vector2(pivot.x * size.x, (pivot.y - 1) * size.y);
        }
    }

    public override void OnAwake()
    {
        base.OnAwake();
        _onViewShow = lua?.Get<LuaFunction>("OnViewShow");
        _fitsContent = GetComponent<ContentSizeFitter>() != null;
    }

    public override void OnRelease()
    {
        _onViewShow?.Dispose();
        _onViewShow = null;
        base.OnRelease();
    }

    public Vector2 GetPosition() => rectTransform.anchoredPosition - PivotOffset;

    public void SetPosition(float x, float y) => rectTransform.anchoredPosition = new Vector2(x, y) + PivotOffset;

    public void Translate(Vector2 offset) => rectTransform.anchoredPosition += offset;

    public Vector2 GetSize() => rectTransform.sizeDelta;

    public void SetIndex(int index) => this.index = index;

    public void InitFromCache(int index) => this.index = index;

    public virtual void OnViewShow(int index)
    {
        gameObject.SetActive(true);
        if (lua is { } table)
        {
            _onViewShow?.Call(table, index);
        }
        Fit();
    }

    public virtual void OnViewHide(int index) => gameObject.SetActive(false);

    /// <summary>Fits the cell to its content immediately, since the list reads the size before the next layout.</summary>
    protected void Fit()
    {
        if (_fitsContent)
        {
            LayoutRebuilder.ForceRebuildLayoutImmediate(rectTransform);
        }
    }
}
