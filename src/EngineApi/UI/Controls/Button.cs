using System.Collections;
using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>A control that raises an event when it is clicked.</summary>
public class Button : Selectable, IPointerClickHandler, ISubmitHandler
{
    private const float SubmitFlashTime = 0.1f;

    [Serializable]
    public class ButtonClickedEvent : EngineEvent;

    /// <summary>Raised when the player presses any button, before the button's own listeners are called.</summary>
    public static event Action<Button>? anyPressed;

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
            // A key press has no release here: show the pressed state for a moment.
            DoStateTransition(SelectionState.Pressed, instant: false);
            StartCoroutine(ResetAfterFlash());
        }
    }

    /// <summary>In real time, since menus are also open while the game is paused.</summary>
    private IEnumerator ResetAfterFlash()
    {
        yield return new WaitForSecondsRealtime(SubmitFlashTime);
        ApplyState(instant: false);
    }

    private void Press()
    {
        if (IsActive() && IsInteractable())
        {
            SafeInvoker.CallAll(anyPressed, this);
            RaisePressed();
            onClick?.Invoke();
        }
    }
}
