/*
 * Gives a CanvasRenderer the mesh and material of one object, and rebuilds them only after
 * changes. SetVerticesDirty and SetMaterialDirty raise a flag and, if the graphic is active, queue
 * it with the current UIModule and call the registered listeners. Rebuild then runs UpdateGeometry
 * and UpdateMaterial for the raised flags. While the renderer is culled the flags stay raised, and
 * OnCullingChanged queues the graphic again. Layout has no flag here, since SetLayoutDirty passes
 * it on to LayoutRebuilder at once. Raycast works apart from all this, and so do the fades, which
 * act on the renderer and leave the mesh alone.
 */
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// The base of everything that is drawn on a canvas. Derived types fill the mesh in <see cref="OnPopulateMesh"/> and call SetVerticesDirty when it would
/// change.
/// </summary>
[RequireComponent(typeof(RectTransform), typeof(CanvasRenderer))]
public abstract class Graphic : UIBehaviour, ICanvasElement
{
    /// <summary>
    /// Shared by all graphics to save allocations. It still holds the vertices of the graphic built
    /// before, so UpdateGeometry must clear it first.
    /// </summary>
    private static readonly VertexHelper s_mesh = new();
    private static Material? s_defaultMaterial;

    private CanvasRenderer? _renderer;
    private Color _color = Color.white;
    private Material? _material;
    /// <summary>
    /// Both flags start raised, so that the first rebuild makes the mesh and the material even if
    /// no property was ever set.
    /// </summary>
    private bool _verticesDirty = true;
    private bool _materialDirty = true;
    private Events.Listeners<Action> _onLayoutDirty;
    private Events.Listeners<Action> _onVerticesDirty;
    private Events.Listeners<Action> _onMaterialDirty;

    public static Material defaultGraphicMaterial => s_defaultMaterial ??= new Material { name = "Default UI Material", lit = false };

    public virtual Color color
    {
        get => _color;
        set
        {
            // The color is written into the vertices, so a change needs a new mesh but no new
            // material.
            if (!_color.Equals(value))
            {
                _color = value;
                SetVerticesDirty();
            }
        }
    }

    /// <summary>Whether pointers can hit it.</summary>
    public virtual bool raycastTarget { get; set; } = true;

    /// <summary>See <see cref="CanvasRenderer.absoluteDepth"/>.</summary>
    public int depth => canvasRenderer.absoluteDepth;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Null while it is on no active canvas.</summary>
    public Canvas? canvas => rectTransform.canvas;

    public CanvasRenderer canvasRenderer => _renderer ??= GetComponent<CanvasRenderer>()!;

    public virtual Material defaultMaterial => defaultGraphicMaterial;

    /// <summary>Null restores the default material.</summary>
    public virtual Material? material
    {
        get => _material == null ? defaultMaterial : _material;
        set
        {
            // The default is stored as null, so that assigning it is the same as resetting, and
            // the getter keeps following defaultMaterial.
            var own = ReferenceEquals(value, defaultMaterial) ? null : value;
            if (!ReferenceEquals(_material, own))
            {
                _material = own;
                SetMaterialDirty();
            }
        }
    }

    /// <summary>The material after masks and effects on the object have modified it.</summary>
    public virtual Material materialForRendering
    {
        get
        {
            var result = material!;
            var components = gameObject.components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is IMaterialModifier modifier and Behaviour { isActiveAndEnabled: true })
                {
                    // Modifiers form a chain in component order: each gets the result of the one
                    // before, and null leaves that result unchanged.
                    result = modifier.GetModifiedMaterial(result) ?? result;
                }
            }
            return result;
        }
    }

    public virtual Texture? mainTexture => Texture2D.whiteTexture;

    public virtual void SetAllDirty()
    {
        SetLayoutDirty();
        SetVerticesDirty();
        SetMaterialDirty();
    }

    public virtual void SetLayoutDirty()
    {
        // Nothing is remembered for an inactive graphic; OnEnable makes up for it by marking the
        // layout again.
        if (IsActive())
        {
            LayoutRebuilder.MarkLayoutForRebuild(rectTransform);
            NotifyListeners(_onLayoutDirty);
        }
    }

    public virtual void SetVerticesDirty()
    {
        // Raised even while the graphic is inactive, when QueueRebuild does nothing, so that the
        // change isn't lost.
        _verticesDirty = true;
        QueueRebuild(_onVerticesDirty);
    }

    public virtual void SetMaterialDirty()
    {
        _materialDirty = true;
        QueueRebuild(_onMaterialDirty);
    }

    /// <summary>Rebuilds what was skipped while the graphic was clipped completely.</summary>
    public virtual void OnCullingChanged()
    {
        // Queued directly and not through the dirty methods: nothing new has changed, so the
        // listeners aren't called again.
        if (!canvasRenderer.cull && (_verticesDirty || _materialDirty) && IsActive())
        {
            UIModule.current?.QueueGraphicRebuild(this);
        }
    }

    public virtual void Rebuild(CanvasUpdate stage)
    {
        // Returning before the flags are lowered keeps the work pending for a culled graphic.
        if (stage != CanvasUpdate.PreRender || canvasRenderer.cull)
        {
            return;
        }
        if (_verticesDirty)
        {
            // Lowered before the work, so that a change made during UpdateGeometry raises it again
            // and isn't wiped out afterwards.
            _verticesDirty = false;
            UpdateGeometry();
        }
        if (_materialDirty)
        {
            _materialDirty = false;
            UpdateMaterial();
        }
    }

    public virtual void LayoutComplete()
    {
    }

    public virtual void GraphicUpdateComplete()
    {
    }

    /// <summary>Resizes the rectangle to the natural size of the image that it shows, if any.</summary>
    public virtual void SetNativeSize()
    {
    }

    /// <summary>Whether a pointer at the point hits the graphic, also considering masks, groups and filters on its object and the parents.</summary>
    public virtual bool Raycast(Vector2 screenPoint, Camera? eventCamera)
    {
        if (!IsActive() || !RectTransformUtility.RectangleContainsScreenPoint(rectTransform, screenPoint, eventCamera))
        {
            return false;
        }
        // A graphic that opts out of masking can be hit outside the clipping areas too.
        var ignoreMasks = this is MaskableGraphic { maskable: false };
        var ignoreGroups = false;
        // Walks from the graphic's own object towards the root; the first filter that refuses the
        // point ends the search.
        for (var at = transform; at is not null; at = at.parent)
        {
            var components = at.gameObject.components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is not ICanvasRaycastFilter filter || components[i] is Behaviour { isActiveAndEnabled: false }
                    || ignoreMasks && filter is IClipper)
                {
                    continue;
                }
                if (components[i] is CanvasGroup group)
                {
                    // A group's own setting is checked before its ignoreParentGroups takes effect.
                    // If a child group ignores its parents, a parent group with blocksRaycasts off
                    // no longer prevents the hit, but other filters on the parents still can.
                    if (!ignoreGroups && !group.blocksRaycasts)
                    {
                        return false;
                    }
                    ignoreGroups |= group.ignoreParentGroups;
                }
                else if (!filter.IsRaycastLocationValid(screenPoint, eventCamera))
                {
                    return false;
                }
            }
            // A canvas with its own sorting shuts out the filters above it. Those on the canvas
            // object itself have already been checked.
            if (at.gameObject.GetComponent<Canvas>() is { isActiveAndEnabled: true, overrideSorting: true })
            {
                break;
            }
        }
        return true;
    }

    /// <summary>Rounds the point to whole pixels on a pixel-perfect overlay canvas.</summary>
    public Vector2 PixelAdjustPoint(Vector2 point) => RectTransformUtility.PixelAdjustPoint(point, transform, canvas);

    public Rect GetPixelAdjustedRect() => RectTransformUtility.PixelAdjustRect(rectTransform, canvas);

    public virtual void CrossFadeColor(Color targetColor, float duration, bool ignoreTimeScale, bool useAlpha) =>
        CrossFadeColor(targetColor, duration, ignoreTimeScale, useAlpha, true);

    /// <summary>Fades the tint by which the graphic's own color is multiplied.</summary>
    public virtual void CrossFadeColor(Color targetColor, float duration, bool ignoreTimeScale, bool useAlpha, bool useRGB)
    {
        if (UIModule.current is { } module && (useAlpha || useRGB))
        {
            // Channels that aren't to be faded take the target of the current fade, not the color
            // shown now. If a fade to alpha 0 is running, a fade of only RGB to red aims at red
            // with alpha 0, so the first fade still reaches its end.
            var currentTarget = module.fades.GetTargetColor(canvasRenderer);
            var to = useRGB ? targetColor with { a = currentTarget.a } : currentTarget;
            module.fades.Start(canvasRenderer, useAlpha ? to with { a = targetColor.a } : to, duration, ignoreTimeScale);
        }
    }

    /// <summary>
    /// The black is never used, since RGB is switched off.
    /// </summary>
    public virtual void CrossFadeAlpha(float alpha, float duration, bool ignoreTimeScale) =>
        CrossFadeColor(new Color(0, 0, 0, alpha), duration, ignoreTimeScale, true, false);

    /// <summary>
    /// An action that is added twice is called twice, and each removal takes away only the latest
    /// of its entries.
    /// </summary>
    public void RegisterDirtyLayoutCallback(Action action) => _onLayoutDirty.Add(action);

    public void UnregisterDirtyLayoutCallback(Action action) => _onLayoutDirty.Remove(action);

    public void RegisterDirtyVerticesCallback(Action action) => _onVerticesDirty.Add(action);

    public void UnregisterDirtyVerticesCallback(Action action) => _onVerticesDirty.Remove(action);

    public void RegisterDirtyMaterialCallback(Action action) => _onMaterialDirty.Add(action);

    public void UnregisterDirtyMaterialCallback(Action action) => _onMaterialDirty.Remove(action);

    protected override void OnEnable()
    {
        canvasRenderer.graphic = this;
        // Changes made while the graphic was inactive queued nothing, so everything is marked now.
        SetAllDirty();
    }

    protected override void OnDisable()
    {
        UIModule.current?.fades.Stop(canvasRenderer);
        canvasRenderer.graphic = null;
        canvasRenderer.Clear();
        // Called directly, since SetLayoutDirty does nothing once the graphic is inactive, while
        // the layout still has to close the gap.
        LayoutRebuilder.MarkLayoutForRebuild(rectTransform);
    }

    /// <summary>
    /// Vertices are relative to the pivot and span the rectangle, so a new size or pivot makes them
    /// outdated; the material doesn't depend on either.
    /// </summary>
    protected internal override void OnRectTransformDimensionsChange() => SetVerticesDirty();

    /// <summary>Fills the mesh, which is empty; positions are in the rectangle's own space.</summary>
    protected virtual void OnPopulateMesh(VertexHelper vh) => vh.AddQuad(rectTransform.rect, new Rect(0, 0, 1, 1), color);

    protected virtual void UpdateGeometry()
    {
        s_mesh.Clear();
        var creator = ScriptSandbox.FindCreatingPlugin(this);
        // The root canvas's mesh notes the plug-in whose graphic was rebuilt last; a graphic
        // without a creating plug-in leaves that entry alone.
        if (creator is not null && canvas is { } parentCanvas)
        {
            parentCanvas.rootCanvas!.canvasMesh.chargedSandbox = creator;
        }
        // 0 only asks whether the plug-in has used up its vertices.
        if (creator?.TryCountVertices(0) == false)
        {
            // The mesh is still empty here, so the graphic shows nothing until a later rebuild is
            // let through.
            canvasRenderer.SetMesh(s_mesh);
            return;
        }
        // Stretched rectangles can get a negative size: in a parent 100 wide, a sizeDelta of -120
        // gives -20. They get no vertices of their own, though the modifiers below still run. A
        // size of 0 is let through.
        if (rectTransform.rectSize is { x: >= 0, y: >= 0 })
        {
            OnPopulateMesh(s_mesh);
        }
        var components = gameObject.components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is IMeshModifier modifier and Behaviour { isActiveAndEnabled: true })
            {
                modifier.ModifyMesh(s_mesh);
            }
        }
        // Counted after the modifiers, so that the vertices they add are charged too. The result
        // isn't used: this mesh is still shown, and the check at the top decides about the next
        // one.
        creator?.TryCountVertices(s_mesh.currentVertCount);
        canvasRenderer.SetMesh(s_mesh);
    }

    protected virtual void UpdateMaterial()
    {
        var renderedMaterial = materialForRendering;
        // Compared with the shared default and not with defaultMaterial, so a derived type's own
        // default is passed on as a real material.
        canvasRenderer.SetMaterial(ReferenceEquals(renderedMaterial, defaultGraphicMaterial) ? null : renderedMaterial, mainTexture);
    }

    private void QueueRebuild(in Events.Listeners<Action> listeners)
    {
        if (IsActive())
        {
            UIModule.current?.QueueGraphicRebuild(this);
            NotifyListeners(listeners);
        }
    }

    private static void NotifyListeners(in Events.Listeners<Action> listeners)
    {
        // The loop runs over the array as it was at the start: a listener removed by an earlier
        // one is still called this time, and an added one waits for the next change. An exception
        // ends the loop and reaches the code that made the change.
        foreach (var listener in listeners.all)
        {
            listener();
        }
    }

    Transform? ICanvasElement.transform => transform;
}
