/*
 * Hands out derived materials from a static cache, creating one the first time a base material and
 * stencil state are requested together.
 */
namespace EngineApi.UI;

/// <summary>Materials that write or test stencil values; equal settings share one material.</summary>
public static class StencilMaterial
{
    private static readonly Dictionary<(Material, StencilState), Material> s_cache = [];

    public static Material Add(
        Material baseMaterial, int stencilID, StencilOp operation, CompareFunction compareFunction, ColorWriteMask colorWriteMask,
        int readMask = 255, int writeMask = 255)
    {
        var state = new StencilState(stencilID, operation, compareFunction, colorWriteMask, readMask, writeMask);
        // Callers with an equal key get the same instance, so a change to a returned material
        // shows wherever it's used.
        if (!s_cache.TryGetValue((baseMaterial, state), out var material))
        {
            s_cache[(baseMaterial, state)] = material = new Material(baseMaterial) { name = $"{baseMaterial.name} ({operation} {stencilID})", stencil = state };
        }
        return material;
    }
}
