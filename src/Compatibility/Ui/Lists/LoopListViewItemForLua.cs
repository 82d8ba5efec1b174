/*
 * Connects one cell of a loop list to its script table: OnAwake fetches the table's function once,
 * each OnViewShow calls it with the row's index, and OnRelease disposes of it. The edge and size
 * properties are computed on every read from the cell's rectangle and the direction of its list.
 * ParentListView must therefore be set before any of them is read.
 */
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A cell of a <see cref="LoopScrollRect"/> that its script table fills, by <c>OnViewShow(index)</c>.</summary>
public class LoopListViewItemForLua : UILuaComponent, ILoopListViewItem
{
    private LuaFunction? _onViewShow;

    public virtual float DistanceWithViewPortSnapCenter { get; set; }

    public virtual float StartPosOffset { get; set; }

    public virtual Vector2 ItemOffset { get; set; }

    public virtual int ItemCreatedCheckFrameCount { get; set; }

    public virtual float Padding { get; set; }

    public virtual RectTransform CachedRectTransform => (RectTransform)transform;

    public virtual string? ItemPrefabName { get; set; }

    public virtual int ItemIndex { get; set; }

    public virtual int ItemId { get; set; }

    public virtual bool IsInitHandlerCalled { get; set; }

    public virtual LoopScrollRect? ParentListView { get; set; }

    /// <summary>
    /// The local position counts as the top edge, or as the bottom edge in a reversed list: at y =
    /// -100 and height 40 the cell spans -100 to -140, or reversed -60 to -100.
    /// </summary>
    public virtual float TopY => !IsVertical ? 0 : LocalPosition.y + (IsReversed ? Size.y : 0);

    public virtual float BottomY => !IsVertical ? 0 : LocalPosition.y - (IsReversed ? 0 : Size.y);

    public virtual float LeftX => IsVertical ? 0 : LocalPosition.x - (IsReversed ? Size.x : 0);

    public virtual float RightX => IsVertical ? 0 : LocalPosition.x + (IsReversed ? 0 : Size.x);

    public virtual float ItemSize => IsVertical ? Size.y : Size.x;

    public virtual float ItemSizeWithPadding => ItemSize + Padding;

    private bool IsVertical => ParentListView!.vertical;

    private bool IsReversed => ParentListView!.reverseDirection;

    private Vector3 LocalPosition => CachedRectTransform.localPosition;

    private Vector2 Size => CachedRectTransform.rect.size;

    public override void OnAwake()
    {
        base.OnAwake();
        _onViewShow = lua?.Get<LuaFunction>("OnViewShow");
    }

    public override void OnRelease()
    {
        _onViewShow?.Dispose();
        // Cleared so that a later OnViewShow skips the call instead of using a disposed function.
        _onViewShow = null;
        base.OnRelease();
    }

    public virtual void OnViewShow(int index)
    {
        gameObject.SetActive(true);
        if (lua is { } table)
        {
            _onViewShow?.Call(table, index);
        }
    }

    public virtual void OnViewHide() => gameObject.SetActive(false);
}
