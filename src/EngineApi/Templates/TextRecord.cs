namespace EngineApi;

/// <summary>
/// Plain records in text files that a person can edit, in the form that templates have for components:
/// <code>
/// WeaponThrowHitVelocity: 20
/// texts:
///   - Ready?
///   - Here we go
/// </code>
/// </summary>
public static class TextRecord
{
    /// <summary>Fills a record's public members from a content file; what is wrong in the file is logged and left as it was.</summary>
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
