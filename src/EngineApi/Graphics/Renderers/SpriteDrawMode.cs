namespace EngineApi;

public enum SpriteDrawMode
{
    /// <summary>In the sprite's own size.</summary>
    Simple = 0,

    /// <summary>Stretched to the renderer's size; the sprite's border keeps its width.</summary>
    Sliced = 1,

    /// <summary>Repeated to fill the renderer's size.</summary>
    Tiled = 2,
}
