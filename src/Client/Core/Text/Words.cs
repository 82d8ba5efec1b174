using EngineApi.UI;

namespace Client.Core;

/// <summary>Translates the text of its object into the player's language. A text that a script sets there later stays as it is.</summary>
public sealed class Words : ScriptBehaviour, ILocalizable
{
    private string _lastTranslation = "";

    /// <summary>The untranslated text, as in the language tables; empty for the one that the object has at the start.</summary>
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

    /// <summary>Changes the text of an object. It stays translated from now on.</summary>
    public static void Show(GameObject target, string text)
    {
        var words = target.GetComponent<Words>() ?? target.AddComponent<Words>();
        words.text = text;
        words.UpdateTranslation();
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
