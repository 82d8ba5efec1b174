using System.Collections;
using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Does something when it is clicked.</summary>
public class Button : Selectable, IPointerClickHandler, ISubmitHandler
{
    private const float SubmitFlash = 0.1f;

    [Serializable]
    public class ButtonClickedEvent : EngineEvent;

    /// <summary>The player presses one. Whoever listens hears it before the button does anything.</summary>
    public static event Action<Button>? pressed;

    public ButtonClickedEvent? onClick { get; set; } = new();

    public virtual void OnPointerClick(PointerEventData? eventData)
    {
        if (eventData is null or { button: PointerEventData.InputButton.Left })
        {
            Press();
        }
    }

    public virtual void OnSubmit(BaseEventData? eventData)
    {
        Press();
        if (IsActive() && IsInteractable())
        {
            // The keyboard has no release: show the press for a moment.
            DoStateTransition(SelectionState.Pressed, false);
            StartCoroutine(EndFlash());
        }
    }

    /// <summary>Menus are open while the game stands still.</summary>
    private IEnumerator EndFlash()
    {
        yield return new WaitForSecondsRealtime(SubmitFlash);
        ShowState(false);
    }

    private void Press()
    {
        if (IsActive() && IsInteractable())
        {
            Guard.CallAll(pressed, this);
            TellUse();
            onClick?.Invoke();
        }
    }
}
