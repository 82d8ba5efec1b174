using EngineApi.UI;

namespace Client.Ui;

/// <summary>Invisible, but receives pointer events.</summary>
public sealed class EmptyForRaycast : MaskableGraphic
{
    protected override void OnPopulateMesh(VertexHelper vh) => vh.Clear();
}
