namespace EngineApi;

/// <summary>
/// What the templates of plug-ins may contain. The builder asks while it creates the objects: a separate check could interpret the file
/// differently. If anything is forbidden, the whole template fails.
/// </summary>
public interface ITemplateRules
{
    bool AllowsComponent(Type component);

    /// <summary>Only asked for members of the component itself. If one is allowed, so are all members of its value.</summary>
    bool AllowsMember(Type component, string name);

    /// <summary>The template object for a file name; null if the plug-in has no access to it.</summary>
    GameObject? FindTemplate(string file);

    /// <summary>Finds a texture, a font or another asset by name, null for an empty name; false if the plug-in has no access to such an asset.</summary>
    bool TryFindAsset(Type kind, string file, out Object? asset);
}
