namespace EngineApi;

/// <summary>
/// How the values of two touching surfaces are combined. If the surfaces have different settings, the later member of this list wins: ice can use the
/// minimum, so that it is slippery under rough soles.
/// </summary>
public enum PhysicMaterialCombine
{
    Maximum = 0,
    Average = 1,
    Multiply = 2,
    Minimum = 3,
}
