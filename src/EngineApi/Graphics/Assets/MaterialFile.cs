/*
 * Turns each line's name and value into a call on one new material: Load walks the parsed lines,
 * Set handles the names it knows, and SetValue guesses the type of the rest from how the value is
 * written.
 */
namespace EngineApi;

/// <summary>
/// A material described in a text file, one property a line: <c>color</c>, <c>texture</c>, <c>shader</c>, <c>blend</c>, <c>transparent</c>, <c>lit</c>;
/// all other names are values for the shader, a number, a color or a texture.
/// </summary>
internal static class MaterialFile
{
    /// <summary>Lines with errors are logged and skipped.</summary>
    public static Material Load(string path)
    {
        var material = new Material();
        // Where ReadText gives null there are no lines, so the caller gets a material with default
        // values, not null.
        foreach (var line in TextTree.Parse(ContentFiles.ReadText(path) ?? "").children)
        {
            try
            {
                var (name, value) = line.SplitPair();
                Set(material, name, value);
            }
            catch (Exception e) when (e is TemplateException or FormatException or ArgumentException)
            {
                Debug.LogError($"{path}, line {line.lineNumber}: {e.Message}");
            }
        }
        return material;
    }

    private static void Set(Material material, string name, string value)
    {
        switch (name)
        {
            case "color":
                material.color = (Color)TemplateValues.Read(typeof(Color), value)!;
                break;
            case "texture":
                material.mainTexture = Assets.Load<Texture2D>(value);
                break;
            case "shader":
                // A material's shader can't be null, so the standard one steps in.
                material.shader = Assets.Load<Shader>(value) ?? Shader.standard;
                break;
            case "blend":
                material.blend = Enum.Parse<BlendMode>(value, true);
                break;
            case "transparent":
                material.transparent = (bool)TemplateValues.Read(typeof(bool), value)!;
                break;
            case "lit":
                material.lit = (bool)TemplateValues.Read(typeof(bool), value)!;
                break;
            default:
                // A misspelt name lands here too and raises no error by itself; the stored value
                // makes isBatchable false.
                SetValue(material, name, value);
                break;
        }
    }

    private static void SetValue(Material material, string name, string value)
    {
        // Numbers must be tried first: "0.5" also has an extension by Path's rules and would be
        // loaded as a texture.
        if (float.TryParse(value, System.Globalization.CultureInfo.InvariantCulture, out var number))
        {
            material.SetFloat(name, number);
        }
        else if (Path.HasExtension(value) && !value.Contains(' '))
        {
            material.SetTexture(name, Assets.Load<Texture2D>(value));
        }
        else
        {
            // The test for spaces brings "1 0.5 0.2" here, though ".2" looks like an extension.
            material.SetColor(name, (Color)TemplateValues.Read(typeof(Color), value)!);
        }
    }
}
