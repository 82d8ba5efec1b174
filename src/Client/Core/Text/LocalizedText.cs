using EngineApi.UI;

namespace Client.Core;

/// <summary>Translates the text of its object into the player's language. A text that a script sets there later stays as it is.</summary>
public sealed class LocalizedText : ScriptBehaviour, ILocalizable
{
    private string _lastTranslation = "";

    /// <summary>The untranslated text, as in the language tables. If it is empty at the start, the object's present text is taken.</summary>
    public string text { get; set; } = "";

    private string CurrentText
    {
        get => GetComponent<Text>()?.text ?? GetComponent<TextMesh>()?.text ?? "";
        set
        {
            if (GetComponent<Text>() is { } label)
            {
                label.text = value;
            }
            else if (GetComponent<TextMesh>() is { } mesh)
            {
                mesh.text = value;
            }
        }
    }

    /// <summary>Shows a text on an object in the player's language, also after the language has changed.</summary>
    public static void Show(GameObject target, string text)
    {
        var localized = target.GetComponent<LocalizedText>() ?? target.AddComponent<LocalizedText>();
        localized.text = text;
        localized.UpdateTranslation();
    }

    public void UpdateLanguage()
    {
        if (CurrentText == _lastTranslation)
        {
            UpdateTranslation();
        }
    }

    protected override void Awake()
    {
        text = text == "" ? CurrentText : text;
        UpdateTranslation();
    }

    private void UpdateTranslation() => CurrentText = _lastTranslation = Language.Translate(text);
}
