using System.Globalization;

namespace Client.Core;

/// <summary>Shows a text that depends on the player's language, and can show it anew when they choose another.</summary>
public interface ISpeaks
{
    void SpeakAnew();
}

/// <summary>Texts of ours for the player. Their other half stands in the scripts' folder "languages".</summary>
public static class Language
{
    /// <summary>The text in the player's language, as it stands while no scripts run; values replace {0}, {1}...</summary>
    public static string Say(string text, params ReadOnlySpan<object?> values)
    {
        var words = Utils.GetLangWords(text);
        words = words == "" ? text : words;
        return values.Length == 0 ? words
            : string.Format(CultureInfo.InvariantCulture, words, Array.ConvertAll(values.ToArray(), static value => value is string name ? Apart(name) : value));
    }

    /// <summary>Between two marks a name may run from right to left (Arabic, Hebrew), and the words of ours around it still stand in their order.</summary>
    public static string Apart(string name) => name.AsSpan().ContainsAnyInRange('\u0590', '\u08FF') ? $"\u2068{name}\u2069" : name;

    /// <summary>For the scripts, which keep the choice: all that is on the screen speaks the new language.</summary>
    public static void HasChanged()
    {
        foreach (var speaker in EngineApi.Object.FindObjectsOfType<ISpeaks>(true))
        {
            Guard.Call(speaker.SpeakAnew);
        }
    }
}
