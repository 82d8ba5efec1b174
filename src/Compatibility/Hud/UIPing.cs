using EngineApi.UI;

namespace Client.Hud;

/// <summary>Empties its text, which only holds the place for a number.</summary>
public sealed class UIPing : ScriptBehaviour
{
    protected override void Start()
    {
        if (GetComponent<Text>() is { } text)
        {
            text.text = "";
        }
    }
}
