namespace EngineApi;

public enum ParticleLook
{
    /// <summary>A soft round spot.</summary>
    Glow,
    Disc,
    Ring,
    Star,

    /// <summary>A thin streak along its way.</summary>
    Spark,

    /// <summary>The picture of the material.</summary>
    Picture,

    /// <summary>A little ball of clay, in the light like everything solid.</summary>
    Ball,

    /// <summary>A little clay cube that tumbles.</summary>
    Cube,
}
