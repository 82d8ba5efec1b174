namespace EngineApi;

/// <summary>How a curve continues before its first and after its last key.</summary>
public enum CurveWrap
{
    Clamp,
    Loop,
    PingPong,
}
