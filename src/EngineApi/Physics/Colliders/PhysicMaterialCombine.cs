namespace EngineApi;

/// <summary>
/// What two touching surfaces make of their values. When they don't agree, the later member of this list wins: so ice can ask for
/// the minimum and be slippery under rough soles.
/// </summary>
public enum PhysicMaterialCombine
{
    Maximum = 0,
    Average = 1,
    Multiply = 2,
    Minimum = 3,
}
