/*
 * Supplies the grid of ReuseScrollViewBase with cells, and keeps hidden ones on a stack for reuse.
 * When an entry comes into view, the base class asks for a cell, which is popped from the stack or
 * loaded and attached to the content, and then gives it an entry number and a position. When the
 * entry leaves the view, the cell is ended first and then pushed back.
 */
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A grid whose cells are UI components, loaded by name.</summary>
public class ReuseScrollViewForUIResourcesLoader : ReuseScrollViewBase
{
    private readonly Stack<IReuseScrollViewItem> _idle = [];

    public string componentName { get; set; } = "MailItem";

    public override IReuseScrollViewItem SpawnIReuseScrollViewItem()
    {
        // The cell hidden last is reused first. It still has its old entry and position until the
        // base class starts it again.
        if (_idle.TryPop(out var item))
        {
            return item;
        }
        var made = UIResourcesLoader.ins!.LoadComponent(componentName, instantiate: true, contentRectTransform, stayWorldPosition: false)
            ?? throw new InvalidOperationException($"{name}: there is no component {componentName}");
        return ScrollCells.Attach(made, contentRectTransform);
    }

    public override void RecycleIReuseScrollViewItem(IReuseScrollViewItem item) => _idle.Push(item);

    /// <summary>The cells are destroyed with the content.</summary>
    public override void Dispose()
    {
    }
}

/// <summary>A cell whose content a Lua table sets.</summary>
public class ReuseScrollViewItemForLua : UILuaComponent, IReuseScrollViewItem
{
    private LuaFunction? _start;
    private LuaFunction? _end;
    private int _dataItemIndex;

    public override void OnAwake()
    {
        base.OnAwake();
        _start = lua?.Get<LuaFunction>("StartRenderReuseScrollViewItem");
        _end = lua?.Get<LuaFunction>("EndRenderReuseScrollViewItem");
    }

    public override void OnRelease()
    {
        _start?.Dispose();
        // Once both functions are released and null, later calls skip the script.
        _end?.Dispose();
        (_start, _end) = (null, null);
        base.OnRelease();
    }

    public virtual int GetDataItemIndex() => _dataItemIndex;

    public virtual void StartRenderReuseScrollViewItem(int dataItemIndex, float anchoredPositionX, float anchoredPositionY)
    {
        // Stored before the script runs. The base class compares this number with the visible
        // entries to decide whether the cell stays.
        _dataItemIndex = dataItemIndex;
        gameObject.SetActive(true);
        ((RectTransform)transform).anchoredPosition = new Vector2(anchoredPositionX, anchoredPositionY);
        if (lua is { } table)
        {
            _start?.Call(table, dataItemIndex);
        }
    }

    public virtual void EndRenderReuseScrollViewItem()
    {
        if (lua is { } table)
        {
            // The script is told while the cell is still active.
            _end?.Call(table);
        }
        gameObject.SetActive(false);
    }

    public virtual void Dispose()
    {
    }
}

internal static class ScrollCells
{
    public static IReuseScrollViewItem Attach(GameObject made, RectTransform content)
    {
        var rect = (RectTransform)made.transform;
        rect.SetParent(content);
        rect.localScale = Vector3.one;
        rect.localEulerAngles = Vector3.zero;
        // Reparenting can alter local values, so scale, rotation and position are reset here.
        // StartRenderReuseScrollViewItem sets the final place.
        rect.anchoredPosition3D = Vector3.zero;
        return made.GetComponent<IReuseScrollViewItem>() ?? throw new InvalidOperationException($"{made.name} has no {nameof(IReuseScrollViewItem)}");
    }
}
