using EngineApi.UI;

namespace Client.Ui;

/// <summary>Can't be seen, but takes pointers.</summary>
public sealed class EmptyForRaycast : MaskableGraphic
{
    protected override void OnPopulateMesh(VertexHelper vh) => vh.Clear();
}
