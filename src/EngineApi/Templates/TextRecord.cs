namespace EngineApi;

/// <summary>
/// Reads plain records from text files that a person can edit, in the format that templates have for components:
/// <code>
/// WeaponThrowHitVelocity: 20
/// texts:
///   - Ready?
///   - Here we go
/// </code>
/// </summary>
public static class TextRecord
{
    /// <summary>Sets a record's public members from a content file. Errors are logged; the members that they concern keep their values.</summary>
    public static void Read(string path, object record)
    {
        if (ContentFiles.ReadText(path) is { } text)
        {
            Parse(path, text, record);
        }
    }

    public static void Parse(string path, string text, object record)
    {
        try
        {
            new TemplateBuilder(path).Fill(record, TextTree.Parse(text));
        }
        catch (TemplateException e)
        {
            Debug.LogError($"{path}, {e.Message}");
        }
    }
}
