namespace EngineApi.UI;

/// <summary>A vertex of a user interface mesh.</summary>
public struct UIVertex
{
    public Vector3 position;
    public Color32 color;
    public Vector2 uv0;

    public static UIVertex simpleVert => new() { color = new Color32(255, 255, 255, 255) };
}
