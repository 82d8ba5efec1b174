using Client.Core;

namespace Client.Player;

/// <summary>The on-screen controls that the player may arrange. They lie on a strip as wide as the screen for which they were designed.</summary>
public sealed class SetMovementUIMgr : SceneSingleton<SetMovementUIMgr>
{
    private const float Width = 1136;

    /// <summary>The height of the screen in the last frame.</summary>
    private float _screenHeight;

    public static void TrySetActive(bool active) => ins?.gameObject.SetActive(active);

    /// <summary>Applies the layout that the player has saved.</summary>
    public void SetPos()
    {
        foreach (var control in GetComponentsInChildren<SetMovementUIPos>(true))
        {
            control.SetPositionAndSize();
        }
    }

    protected override void Awake()
    {
        base.Awake();
        var area = (RectTransform)transform;
        (area.anchorMin, area.anchorMax, area.sizeDelta) = (new Vector2(0.5f, 0), new Vector2(0.5f, 1), new Vector2(Width, 0));
    }

    /// <summary>Adapts to changes of the window's shape.</summary>
    protected override void Update()
    {
        var height = ((RectTransform)transform).rect.height;
        if (height != _screenHeight)
        {
            _screenHeight = height;
            SetPos();
        }
    }
}

/// <summary>Applies the player's layout to one on-screen control. The index is that of the control's entry in the saved layout.</summary>
public sealed class SetMovementUIPos : ScriptBehaviour
{
    public int MyIndex;

    /// <summary>The original scale, read on first use, since some of the controls are hidden at first.</summary>
    private float? _originalScale;

    public void SetPositionAndSize()
    {
        var placements = ControlLayout.Load();
        if (MyIndex < placements.Length && placements[MyIndex] is var (pos, alpha, size))
        {
            var area = (RectTransform)transform;
            area.anchoredPosition = pos;
            size *= _originalScale ??= area.localScale.x;
            area.localScale = new Vector3(size, size, 1);
            this.FetchComponent<CanvasGroup>().alpha = alpha;
            KeepOnScreen(area);
        }
    }

    protected override void Awake() => SetPositionAndSize();

    /// <summary>Keeps a control on the screen: the player may have arranged it on a taller one.</summary>
    private static void KeepOnScreen(RectTransform area)
    {
        if (SetMovementUIMgr.ins?.transform is RectTransform strip && area.parent == strip)
        {
            var (own, scale) = (area.rect, (Vector2)area.localScale);
            var here = new Rect((Vector2)area.localPosition + own.min * scale, own.size * scale);
            area.localPosition += (Vector3)(OverlapResolver.MoveInside(here, strip.rect).center - here.center);
        }
    }
}
