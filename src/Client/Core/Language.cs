using System.Globalization;

namespace Client.Core;

/// <summary>Shows a text in the player's language, and updates it when the player chooses another language.</summary>
public interface ILocalizable
{
    void UpdateLanguage();
}

/// <summary>
/// Translates the game's texts for the player. The keys are the original texts, some Chinese and some English; the translations are in the scripts' folder
/// "languages".
/// </summary>
public static class Language
{
    /// <summary>The text in the player's language, or untranslated while no scripts run; values replace {0}, {1}...</summary>
    public static string Translate(string text, params ReadOnlySpan<object?> values)
    {
        var translation = Utils.GetLangWords(text);
        translation = translation == "" ? text : translation;
        return values.Length == 0 ? translation
            : string.Format(
                CultureInfo.InvariantCulture, translation, Array.ConvertAll(values.ToArray(), static value => value is string name ? Isolate(name) : value));
    }

    /// <summary>Keeps a name that may run from right to left (Arabic, Hebrew) apart, so that the text around it keeps its order.</summary>
    public static string Isolate(string name) => name.AsSpan().ContainsAnyInRange('\u0590', '\u08FF') ? $"\u2068{name}\u2069" : name;

    /// <summary>Tells each <see cref="ILocalizable"/> that the language has changed. Scripts call it when they start, and after the player's choice.</summary>
    public static void UpdateTexts()
    {
        foreach (var localizable in EngineApi.Object.FindObjectsOfType<ILocalizable>(true))
        {
            SafeInvoker.Call(localizable.UpdateLanguage);
        }
    }
}
