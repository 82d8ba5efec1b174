namespace EngineApi.UI;

/// <summary>Modifies the material with which the graphic on its object is drawn.</summary>
public interface IMaterialModifier
{
    Material? GetModifiedMaterial(Material? baseMaterial);
}
