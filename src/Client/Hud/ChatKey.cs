using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>Lets Return focus the text field of a chat, unless another control has the focus, or the player has assigned Return to an action.</summary>
public sealed class ChatKey : ScriptBehaviour
{
    protected override void Update()
    {
        if ((Input.GetKeyDown(KeyCode.Return) || Input.GetKeyDown(KeyCode.KeypadEnter))
            && !EventSystem.hasKeyboardFocus && EventSystem.current?.currentSelectedGameObject is null
            && !KeyMap.All.Any(static binding => binding.Keys.Any(Input.GetKeyDown))
            && GetComponentInParent<CanvasGroup>() is not { alpha: 0 })
        {
            GetComponent<InputField>()?.ActivateInputField();
        }
    }
}
