namespace EngineApi;

public enum SpriteDrawMode
{
    /// <summary>As large as the picture.</summary>
    Simple = 0,

    /// <summary>As large as told; the sprite's border keeps its size.</summary>
    Sliced = 1,

    /// <summary>As large as told, filled with copies.</summary>
    Tiled = 2,
}
