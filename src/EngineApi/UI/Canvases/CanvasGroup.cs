/*
 * Keeps the fade and input settings of a subtree: CanvasMesh reads the alpha when it rebuilds, so
 * changes mark the canvas dirty, while the selectables below are notified directly.
 */
using EngineApi.UI;

namespace EngineApi;

/// <summary>Fades its object and all below it together, disables their controls, or lets pointers through.</summary>
[RequireComponent(typeof(RectTransform))]
public sealed class CanvasGroup : Behaviour, ICanvasRaycastFilter
{
    private float _alpha = 1;
    private bool _interactable = true;
    private bool _ignoreParentGroups;

    /// <summary>
    /// Multiplies with the alpha of the groups above, so 0.5 within 0.5 draws at 0.25. Nested
    /// canvases get the new product when this canvas rebuilds.
    /// </summary>
    public float alpha
    {
        get => _alpha;
        set
        {
            if (_alpha != value)
            {
                _alpha = value;
                ((RectTransform)transform).canvas?.SetDirty();
            }
        }
    }

    public bool interactable
    {
        get => _interactable;
        set
        {
            if (_interactable != value)
            {
                _interactable = value;
                OnGroupChanged();
            }
        }
    }

    /// <summary>False lets pointers through to what lies behind.</summary>
    public bool blocksRaycasts { get; set; } = true;

    /// <summary>
    /// When true, the mesh takes this group's alpha alone: 0.5 within 0.5 stays 0.5.
    /// </summary>
    public bool ignoreParentGroups
    {
        get => _ignoreParentGroups;
        set
        {
            _ignoreParentGroups = value;
            OnGroupChanged();
        }
    }

    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera) => blocksRaycasts;

    private protected override void OnActivated() => OnGroupChanged();

    /// <summary>
    /// CanvasMesh skips disabled groups, so without a rebuild the old fade would stay in the cached
    /// triangles.
    /// </summary>
    private protected override void OnDeactivated() => OnGroupChanged();

    private void OnGroupChanged()
    {
        ((RectTransform)transform).canvas?.SetDirty();
        var selectables = ListPool<Selectable>.Rent();
        gameObject.GetComponentsInChildren(false, selectables);
        foreach (var selectable in selectables)
        {
            selectable.OnCanvasGroupChanged();
        }
        ListPool<Selectable>.Return(selectables);
    }
}
