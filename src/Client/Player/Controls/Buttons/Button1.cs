/*
 * Checks each press and release before raising its event, then passes it on to Selectable either
 * way.
 */
using EngineApi.Events;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Player;

/// <summary>A button with separate events for press and release.</summary>
public sealed class Button1 : Selectable
{
    /// <summary>Raised by the press.</summary>
    public EngineEvent onClick { get; set; } = new();

    /// <summary>Raised by the release.</summary>
    public EngineEvent m_UnClick { get; set; } = new();

    public override void OnPointerDown(PointerEventData? eventData)
    {
        InvokeIfUsable(onClick, eventData);
        base.OnPointerDown(eventData);
    }

    /// <summary>
    /// If the button is hidden or disabled while held, listeners get no release and must reset
    /// their state themselves.
    /// </summary>
    public override void OnPointerUp(PointerEventData? eventData)
    {
        InvokeIfUsable(m_UnClick, eventData);
        base.OnPointerUp(eventData);
    }

    private void InvokeIfUsable(EngineEvent handler, PointerEventData? pointer)
    {
        // Null event data fails the pattern, so no listener runs.
        if (pointer is { button: PointerEventData.InputButton.Left } && IsActive() && IsInteractable())
        {
            handler.Invoke();
        }
    }
}
