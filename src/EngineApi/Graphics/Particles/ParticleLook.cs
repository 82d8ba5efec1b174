namespace EngineApi;

public enum ParticleLook
{
    /// <summary>A soft round spot.</summary>
    Glow,
    Disc,
    Ring,
    Star,

    /// <summary>A thin streak in the direction of flight.</summary>
    Spark,

    /// <summary>The material's texture.</summary>
    Picture,

    /// <summary>A small ball of clay, lit like all meshes.</summary>
    Ball,

    /// <summary>A little clay cube that tumbles.</summary>
    Cube,
}
