namespace EngineApi;

/// <summary>
/// What a template of strangers may hold. The builder asks while it makes the objects, so there is no second reading that could see something
/// else in the file. A no ends the whole template.
/// </summary>
public interface ITemplateRules
{
    bool AllowsComponent(Type component);

    /// <summary>A member of a component; those of records within it come with it.</summary>
    bool AllowsMember(Type component, string name);

    /// <summary>The objects that a file's name means; null when it isn't for them.</summary>
    GameObject? FindTemplate(string file);

    /// <summary>A picture, a font and the like by its name; false when it isn't for them.</summary>
    bool TryFindAsset(Type kind, string file, out Object? asset);
}
