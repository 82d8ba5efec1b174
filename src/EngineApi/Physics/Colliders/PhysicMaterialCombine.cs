namespace EngineApi;

/// <summary>
/// How the values of two touching surfaces are combined. If they differ in this, the later member of this list wins: so ice can ask for
/// the minimum, and is slippery under rough soles.
/// </summary>
public enum PhysicMaterialCombine
{
    Maximum = 0,
    Average = 1,
    Multiply = 2,
    Minimum = 3,
}
