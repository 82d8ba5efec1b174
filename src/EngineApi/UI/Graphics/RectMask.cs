using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Clips the maskable graphics on the descendants of its object to its rectangle. The cheapest mask, and sufficient for lists.</summary>
[RequireComponent(typeof(RectTransform))]
public class RectMask : UIBehaviour, IClipper, ICanvasRaycastFilter
{
    public RectTransform rectTransform => (RectTransform)transform;

    bool IClipper.isClipping => isActiveAndEnabled;

    public virtual bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera) =>
        RectTransformUtility.RectangleContainsScreenPoint(rectTransform, screenPoint, eventCamera);

    protected override void OnEnable() => rectTransform.canvas?.SetDirty();

    protected override void OnDisable() => rectTransform.canvas?.SetDirty();
}
