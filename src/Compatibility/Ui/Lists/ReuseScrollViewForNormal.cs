namespace Client.Ui;

/// <summary>A grid whose cells are copies of <see cref="viewItemPrefabGameObject"/>.</summary>
public class ReuseScrollViewForNormal : ReuseScrollViewBase
{
    private readonly Stack<IReuseScrollViewItem> _idle = [];
    private bool _hasInitialized;

    public GameObject? viewItemPrefabGameObject { get; set; }

    /// <summary>Whether the copied object is itself a cell. Then it has to be a child of the scrolled content.</summary>
    public bool isInstance { get; set; } = true;

    public override void Initialize(int dataItemCount)
    {
        if (isInstance && !_hasInitialized)
        {
            _hasInitialized = true;
            var item = viewItemPrefabGameObject!.GetComponent<IReuseScrollViewItem>()!;
            viewItemPrefabGameObject.SetActive(false);
            RecycleIReuseScrollViewItem(item);
        }
        base.Initialize(dataItemCount);
    }

    public override IReuseScrollViewItem SpawnIReuseScrollViewItem()
    {
        if (_idle.TryPop(out var item))
        {
            return item;
        }
        var instance = Instantiate(viewItemPrefabGameObject!);
        instance.SetActive(true);
        return ScrollCells.Attach(instance, contentRectTransform);
    }

    public override void RecycleIReuseScrollViewItem(IReuseScrollViewItem item) => _idle.Push(item);

    public override void Dispose()
    {
        viewItemPrefabGameObject = null;
        while (_idle.TryPop(out var item))
        {
            item.Dispose();
        }
        base.Dispose();
    }
}
