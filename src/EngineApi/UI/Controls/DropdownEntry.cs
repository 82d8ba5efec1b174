/*
 * Ties one row of the dropdown list to its toggle, label and image. AddTo must run before the
 * template is copied; Show then fills and places each copied row.
 */
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>An entry of an open dropdown, with its parts. In a copy of the entry, they are the copied parts.</summary>
internal sealed class DropdownEntry : UIBehaviour, IPointerEnterHandler
{
    public Toggle? toggle { get; set; }

    public Text? text { get; set; }

    public Image? image { get; set; }

    public static DropdownEntry AddTo(Toggle toggle, Text? text, Image? image)
    {
        var entry = toggle.gameObject.AddComponent<DropdownEntry>();
        (entry.toggle, entry.text, entry.image) = (toggle, text, image);
        return entry;
    }

    public void Show(Dropdown.OptionData option, bool isSelected, RectTransform rect, float top)
    {
        // The toggle is set before the dropdown adds its listener.
        toggle!.Set(isSelected, false);
        if (text != null)
        {
            text.text = option.text ?? "";
        }
        if (image != null)
        {
            image.sprite = option.image;
            image.enabled = option.image != null;
        }
        rect.anchorMin = new Vector2(rect.anchorMin.x, 1);
        rect.anchorMax = new Vector2(rect.anchorMax.x, 1);
        // Converts a distance from the content's top to the pivot's position. A row 20 high with
        // its pivot at 0.5 and top 40 gets -40 - 10 = -50, so it covers 40 to 60.
        rect.anchoredPosition = new Vector2(rect.anchoredPosition.x, -top - rect.rectSize.y * (1 - rect.pivot.y));
    }

    public void OnPointerEnter(PointerEventData eventData) => EventSystem.current?.SetSelectedGameObject(gameObject);
}
