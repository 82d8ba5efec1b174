namespace EngineApi.UI;

/// <summary>Lays out one tree of rectangles, from the topmost group that the change affects down to the leaves.</summary>
public sealed class LayoutRebuilder : ICanvasElement
{
    private static readonly Stack<LayoutRebuilder> s_pool = new();
    private static RectTransform? s_currentRoot;

    private RectTransform? _root;

    public Transform? transform => _root == null ? null : _root;

    public bool IsDestroyed() => _root == null;

    public void Rebuild(CanvasUpdate stage)
    {
        if (stage == CanvasUpdate.Layout && _root != null)
        {
            ForceRebuildLayoutImmediate(_root);
        }
    }

    public void LayoutComplete()
    {
        // Without a root, it is in the pool already or belongs to a script.
        if (_root is not null)
        {
            _root = null;
            s_pool.Push(this);
        }
    }

    public void GraphicUpdateComplete()
    {
    }

    /// <summary>Rebuilders are equal if they have the same root, so that no tree is laid out twice.</summary>
    public override bool Equals(object? other) => other is LayoutRebuilder rebuilder && ReferenceEquals(rebuilder._root, _root);

    public override int GetHashCode() => _root is null ? 0 : _root.GetHashCode();

    /// <summary>Lays out the rectangle and all below it now.</summary>
    public static void ForceRebuildLayoutImmediate(RectTransform? layoutRoot)
    {
        if (layoutRoot == null)
        {
            return;
        }
        var previousRoot = s_currentRoot;
        s_currentRoot = layoutRoot;
        try
        {
            Measure(layoutRoot, 0);
            ApplyLayout(layoutRoot, 0);
            Measure(layoutRoot, 1);
            ApplyLayout(layoutRoot, 1);
        }
        finally
        {
            s_currentRoot = previousRoot;
        }
    }

    /// <summary>Schedules a rebuild of the layout that the rectangle belongs to, before the next frame is drawn.</summary>
    public static void MarkLayoutForRebuild(RectTransform? rect)
    {
        // What a layout itself changes while it runs needs no further layout.
        if (rect == null || !rect.gameObject.activeInHierarchy || UIModule.current is not { } module
            || s_currentRoot is not null && rect.IsChildOf(s_currentRoot))
        {
            return;
        }
        var root = rect;
        while (root.parent is RectTransform above && HasActiveComponent<ILayoutGroup>(above))
        {
            root = above;
        }
        if (ReferenceEquals(root, rect) && !HasActiveComponent<ILayoutController>(rect))
        {
            return;
        }
        var rebuilder = s_pool.TryPop(out var pooled) ? pooled : new LayoutRebuilder();
        rebuilder._root = root;
        if (!module.QueueLayoutRebuild(rebuilder))
        {
            rebuilder.LayoutComplete();
        }
    }

    private static bool HasActiveComponent<T>(RectTransform rect)
    {
        var components = rect.gameObject.components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is T && components[i] is Behaviour { isActiveAndEnabled: true })
            {
                return true;
            }
        }
        return false;
    }

    private static void Measure(RectTransform rect, int axis)
    {
        if (!rect.gameObject.activeInHierarchy)
        {
            return;
        }
        for (var i = 0; i < rect.childCount; i++)
        {
            if (rect.GetChild(i) is RectTransform child)
            {
                Measure(child, axis);
            }
        }
        var components = rect.gameObject.components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutElement element && components[i] is Behaviour { isActiveAndEnabled: true })
            {
                if (axis == 0)
                {
                    element.CalculateLayoutInputHorizontal();
                }
                else
                {
                    element.CalculateLayoutInputVertical();
                }
            }
        }
    }

    private static void ApplyLayout(RectTransform rect, int axis)
    {
        if (!rect.gameObject.activeInHierarchy)
        {
            return;
        }
        // Components that set the size of the rectangle come before those that divide it.
        ApplyControllers(rect, axis, setOwnSize: true);
        ApplyControllers(rect, axis, setOwnSize: false);
        for (var i = 0; i < rect.childCount; i++)
        {
            if (rect.GetChild(i) is RectTransform child)
            {
                ApplyLayout(child, axis);
            }
        }
    }

    private static void ApplyControllers(RectTransform rect, int axis, bool setOwnSize)
    {
        var components = rect.gameObject.components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutController controller && controller is ILayoutSelfController == setOwnSize
                && components[i] is Behaviour { isActiveAndEnabled: true })
            {
                if (axis == 0)
                {
                    controller.SetLayoutHorizontal();
                }
                else
                {
                    controller.SetLayoutVertical();
                }
            }
        }
    }
}
