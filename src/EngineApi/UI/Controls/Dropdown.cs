/*
 * Keeps a list of options and the index of the chosen one, and mirrors that option in the caption
 * label and image. Show copies the template, opens the copy as a pop-up and lets Fill make one
 * entry per option. Clicking an entry runs SelectOption, which sets the value, raising
 * onValueChanged if it differs, and then closes the list through Hide. The field _list links these
 * steps: it is set only while a list is open, and both Show and Hide check it first.
 */
using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// Shows one of several options, and a list of all when it is clicked. The list is a copy of <see cref="template"/>, an inactive object within the
/// dropdown. A toggle somewhere in that template is copied for each option.
/// </summary>
public class Dropdown : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler
{
    private const int SortingOrder = 30000;
    private const float FadeTime = 0.12f;

    /// <summary>An option: a text, an image or both.</summary>
    [Serializable]
    public class OptionData
    {
        public OptionData()
        {
        }

        public OptionData(string? text) => this.text = text;

        public OptionData(Sprite? image) => this.image = image;

        public OptionData(string? text, Sprite? image) => (this.text, this.image) = (text, image);

        public string? text { get; set; }

        public Sprite? image { get; set; }
    }

    [Serializable]
    public class DropdownEvent : EngineEvent<int>;

    private RectTransform? _template;
    private Text? _captionText;
    private Image? _captionImage;
    private List<OptionData> _options = [];
    private int _value;
    private GameObject? _list;

    public RectTransform? template
    {
        // Returns a real null for whatever the == operator treats as null, so that callers can use
        // ?. and ?? on the result. The caption getters do the same.
        get => _template == null ? null : _template;
        set => _template = value;
    }

    public Text? captionText
    {
        get => _captionText == null ? null : _captionText;
        set
        {
            _captionText = value;
            RefreshShownValue();
        }
    }

    public Image? captionImage
    {
        get => _captionImage == null ? null : _captionImage;
        set
        {
            _captionImage = value;
            RefreshShownValue();
        }
    }

    /// <summary>The label within the template's toggle.</summary>
    public Text? itemText { get; set; }

    public Image? itemImage { get; set; }

    /// <summary>The collection itself, not a copy.</summary>
    public List<OptionData>? options
    {
        get => _options;
        set
        {
            // The chosen index stays as it is, even if the new list is shorter.
            _options = value ?? [];
            RefreshShownValue();
        }
    }

    public DropdownEvent? onValueChanged { get; set; } = new();

    /// <summary>The index of the chosen option.</summary>
    public int value
    {
        get => _value;
        set
        {
            // With three options, 7 becomes 2 and -1 becomes 0. With none, the upper bound is
            // Math.Max(0, -1) = 0, so the index is 0 and Clamp gets a valid range.
            var next = Math.Clamp(value, 0, Math.Max(0, _options.Count - 1));
            if (next != _value)
            {
                // Stored before the event is raised, so listeners already read the new value and
                // caption.
                _value = next;
                RefreshShownValue();
                onValueChanged?.Invoke(next);
            }
        }
    }

    static Dropdown() => TemplateValues.Register(static text => new OptionData(text));

    /// <summary>
    /// Must be called after the options list or an option in it was edited directly, since such
    /// edits don't reach the caption by themselves.
    /// </summary>
    public void RefreshShownValue()
    {
        // The index can lie beyond the end after the options were replaced or removed; the caption
        // is then empty. It is never negative.
        var shown = _value < _options.Count ? _options[_value] : null;
        if (_captionText != null)
        {
            _captionText.text = shown?.text ?? "";
        }
        if (_captionImage != null)
        {
            _captionImage.sprite = shown?.image;
            _captionImage.enabled = shown?.image != null;
        }
    }

    public void AddOptions(List<Sprite> options) => AddOptions(options.ConvertAll(static image => new OptionData(image)));

    public void AddOptions(List<string> options) => AddOptions(options.ConvertAll(static text => new OptionData(text)));

    public void AddOptions(List<OptionData> options)
    {
        _options.AddRange(options);
        RefreshShownValue();
    }

    public void ClearOptions()
    {
        _options.Clear();
        // Sets the field, not the property, so onValueChanged isn't raised.
        _value = 0;
        RefreshShownValue();
    }

    public virtual void OnPointerClick(PointerEventData? eventData)
    {
        // A null event counts as a left click, so code can open the list without making up an
        // event.
        if (eventData is null or { button: PointerEventData.InputButton.Left })
        {
            Show();
        }
    }

    public virtual void OnSubmit(BaseEventData? eventData) => Show();

    public virtual void OnCancel(BaseEventData? eventData)
    {
        // The event is used up only if there was a list to close; otherwise it remains for other
        // handlers.
        if (_list != null)
        {
            Hide();
            eventData?.Use();
        }
    }

    /// <summary>Opens the list.</summary>
    public void Show()
    {
        if (!IsActive() || !IsInteractable() || _list != null || _template == null)
        {
            return;
        }
        // The argument true includes inactive objects, which is needed because OnEnable
        // deactivates the template.
        var item = _template.GetComponentInChildren<Toggle>(true);
        // Fill takes the toggle's parent as the content that it resizes and scrolls, so the toggle
        // can't be the template itself and needs a parent with a RectTransform.
        if (item == null || ReferenceEquals(item.transform, _template) || item.transform.parent is not RectTransform)
        {
            Debug.LogError($"The template of the dropdown {name} has no toggle within its content.", this);
            return;
        }
        // The template only has a DropdownEntry while it is copied: that of the copy then refers to the copied parts.
        var temporaryEntry = DropdownEntry.AddTo(item, itemText, itemImage);
        _list = Instantiate(_template.gameObject, _template.parent);
        _list.name = "Dropdown List";
        _list.SetActive(true);
        PopUp.Open(_list, SortingOrder, () =>
        {
            Hide();
            return true;
        });
        Fill(_list.GetComponentInChildren<DropdownEntry>(true)!);
        // Comes after Fill, which gives the list its final height.
        KeepInsideCanvas((RectTransform)_list.transform);
        var group = _list.AddComponent<CanvasGroup>();
        group.alpha = 0;
        Tween.To(() => group.alpha, alpha => group.alpha = alpha, 1, FadeTime).SetTarget(group).SetUnscaled();
        if (temporaryEntry != null)
        {
            // Removed at once, so that the template has no entry left when the next Show adds one.
            DestroyImmediate(temporaryEntry);
        }
    }

    /// <summary>Closes the list.</summary>
    public void Hide()
    {
        if (_list == null)
        {
            return;
        }
        Destroy(_list);
        // Cleared here because Show refuses to open a list while this field is set.
        _list = null;
        // The focus was on an entry of the list, so it goes back to the dropdown.
        Select();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        _template?.gameObject.SetActive(false);
        RefreshShownValue();
    }

    protected override void OnDisable()
    {
        // Hide isn't used here, because it would also select the dropdown that is being disabled.
        Destroy(_list);
        _list = null;
        base.OnDisable();
    }

    private void Fill(DropdownEntry templateEntry)
    {
        var content = (RectTransform)templateEntry.transform.parent!;
        var height = ((RectTransform)templateEntry.transform).rectSize.y;
        for (var i = 0; i < _options.Count; i++)
        {
            var newEntry = Instantiate(templateEntry, content);
            newEntry.gameObject.SetActive(true);
            newEntry.name = $"Item {i}: {_options[i].text}";
            newEntry.Show(_options[i], i == _value, (RectTransform)newEntry.transform, i * height);
            // A for loop has one variable i for all rounds. If the listeners captured it, each
            // would select _options.Count; the copy keeps the row's own index.
            var index = i;
            // Added after Show has set the toggle, so marking the chosen row can't select it. The
            // toggle's new state is ignored: clicking the chosen row turns it off, and that too
            // just closes the list.
            newEntry.toggle!.onValueChanged!.AddListener(_ => SelectOption(index));
            if (i == _value)
            {
                newEntry.toggle.Select();
            }
        }
        templateEntry.gameObject.SetActive(false);
        // The list is as high as its content, but not higher than the template.
        var list = (RectTransform)_list!.transform;
        // The part of the list's height that the viewport around the content doesn't take up, such
        // as borders.
        var frameHeight = list.rectSize.y - ((RectTransform)content.parent!).rectSize.y;
        content.sizeDelta = new Vector2(content.sizeDelta.x, _options.Count * height);
        list.SetSizeWithCurrentAnchors(RectTransform.Axis.Vertical, Math.Min(list.rectSize.y, _options.Count * height + frameHeight));
        // Centers the chosen row as far as the ends allow. With 10 rows of 20, a list 150 high and
        // a frame of 10, row 5 scrolls to 5.5 * 20 - 75 = 35. Row 7 would need 75, but is held at
        // 200 + 10 - 150 = 60. If all rows fit, the limit is 0.
        content.anchoredPosition = new Vector2(content.anchoredPosition.x,
            Mathf.Clamp((_value + 0.5f) * height - list.rectSize.y / 2, 0, Math.Max(0, _options.Count * height + frameHeight - list.rectSize.y)));
    }

    private void SelectOption(int option)
    {
        // Listeners run while the list is still open. If one disables the dropdown, OnDisable has
        // removed the list and Hide does nothing.
        value = option;
        Hide();
    }

    /// <summary>Opens the list upwards if it would reach beyond the bottom of the canvas, and there is room above.</summary>
    private void KeepInsideCanvas(RectTransform list)
    {
        var root = (RectTransform)((RectTransform)transform).canvas!.rootCanvas!.transform;
        var listBottom = root.InverseTransformPoint(list.TransformPoint(list.rect.min));
        var dropdownTop = root.InverseTransformPoint(((RectTransform)transform).TransformPoint(((RectTransform)transform).rect.max));
        // Both corners are in the root canvas's space. If that spans -300 to 300, the list's
        // bottom is at -380, its height is 150 and the dropdown's top is at -200, the list flips,
        // since -50 is below 300.
        if (listBottom.y < root.rect.yMin && dropdownTop.y + list.rect.height < root.rect.yMax)
        {
            RectTransformUtility.FlipLayoutOnAxis(list, axis: 1, keepPositioning: false, recursive: false);
        }
    }
}
