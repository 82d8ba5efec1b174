using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Finds the graphics of its canvas under a pointer, and those of nested canvases that have no raycaster of their own.</summary>
[RequireComponent(typeof(Canvas))]
public class GraphicRaycaster : BaseRaycaster
{
    private Canvas? _canvas;

    /// <summary>The pointer's position on the root canvas. If that is an overlay, this rules out most graphics without any projection.</summary>
    private Vector2 _pointOnRoot;

    public override Camera? eventCamera => Canvas.eventCamera;

    private Canvas Canvas => _canvas ??= GetComponent<Canvas>()!;

    public override void Raycast(PointerEventData eventData, List<RaycastResult> resultAppendList)
    {
        if (Canvas.isActiveAndEnabled && IsRendered(Canvas) && (Canvas.renderMode == RenderMode.WorldSpace || Canvas.pixelRect.Contains(eventData.position)))
        {
            _pointOnRoot = Canvas.rootCanvas!.transform.InverseTransformPoint(eventData.position);
            Search(Canvas, eventData.position, resultAppendList);
        }
    }

    /// <summary>A canvas that its camera doesn't render can't be hit either.</summary>
    private static bool IsRendered(Canvas canvas) => canvas.eventCamera is not { } camera || (camera.cullingMask >> canvas.gameObject.layer & 1) != 0;

    private void Search(Canvas canvasToSearch, Vector2 point, List<RaycastResult> results)
    {
        // Plug-ins are charged for the time that their graphics take.
        using var scriptTimeCharge = new ScriptTimeCharge();
        var mesh = canvasToSearch.canvasMesh;
        for (var i = 0; i < mesh.elementCount; i++)
        {
            if (mesh.ElementAt(i)?.graphic is { raycastTarget: true } graphic && graphic != null && !graphic.canvasRenderer.cull
                && MayContain(graphic, point) && scriptTimeCharge.TryChargeTo(ScriptSandbox.FindCreatingPluginOnObject(graphic.gameObject))
                && EventSystem.isObjectHidden?.Invoke(graphic.gameObject) != true && graphic.Raycast(point, eventCamera))
            {
                results.Add(new RaycastResult
                {
                    gameObject = graphic.gameObject,
                    module = this,
                    screenPosition = point,
                    index = results.Count,
                    depth = i,
                    sortingLayer = canvasToSearch.sortingLayerID,
                    sortingOrder = canvasToSearch.sortingOrder,
                });
            }
        }
        foreach (var nested in mesh.nested)
        {
            if (nested != null && nested.GetComponent<GraphicRaycaster>() is not { isActiveAndEnabled: true })
            {
                Search(nested, point, results);
            }
        }
    }

    /// <summary>Rules out most graphics quickly; <see cref="Graphic.Raycast"/> makes the exact test.</summary>
    private bool MayContain(Graphic graphic, Vector2 point) => eventCamera is { } camera
        ? RectTransformUtility.RectangleContainsScreenPoint(graphic.rectTransform, point, camera)
        : graphic.canvasRenderer.box.Contains(_pointOnRoot);
}
