namespace Client.Maps;

public sealed partial class MapEditorStroageData
{
    /// <summary>One layer of a map: how much it moves with the camera, and what the editor calls it.</summary>
    public sealed class MapLayerData
    {
        public int layerIndex;
        public float moveFactorX;
        public float moveFactorY;
        public bool visible = true;
        public string name = "未命名";
    }
}
