using Client.Presentation;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>The sound of pressing a button or toggle, and a softer one when the pointer or the keyboard reaches a control.</summary>
public sealed class PressSound : UIBehaviour, IPointerEnterHandler, ISelectHandler
{
    public string press { get; set; } = "ui_button_click_01";

    public string hover { get; set; } = "ui_hover";

    public void OnPointerEnter(PointerEventData eventData)
    {
        // Controls that appear below a resting pointer make no sound.
        if (eventData.IsPointerMoving())
        {
            PlayHover();
        }
    }

    public void OnSelect(BaseEventData eventData)
    {
        if (eventData is AxisEventData)
        {
            PlayHover();
        }
    }

    protected override void Start() => GetComponent<Selectable>()?.pressed += () => UISounds.Play(press);

    private void PlayHover()
    {
        if (GetComponent<Selectable>() is { } control && control.IsInteractable())
        {
            UISounds.Play(hover);
        }
    }
}
