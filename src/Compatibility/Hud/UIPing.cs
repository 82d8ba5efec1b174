using EngineApi.UI;

namespace Client.Hud;

/// <summary>Clears its text, which is only a placeholder for a number.</summary>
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
