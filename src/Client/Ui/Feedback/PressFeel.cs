using System.Collections;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Makes a control feel like a thick key: it grows a little under the pointer, sinks when it is pressed and springs back.</summary>
public sealed class PressFeel : UIBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, ISubmitHandler
{
    private const float SinkDuration = 0.06f;
    private const float SpringDuration = 0.18f;

    private Sprite? _normalSprite;
    private Vector2 _restPosition;
    private Vector2 _assignedPosition;
    private float _scale = 1;
    private bool _isDown;
    private bool _isInside;

    /// <summary>Shown while it is pressed.</summary>
    public Sprite? pressedSprite { get; set; }

    /// <summary>How far the control's content sinks while it is pressed.</summary>
    public float depth { get; set; } = 4;

    /// <summary>The scale while the pointer is over the control.</summary>
    public float hoverScale { get; set; } = 1.04f;

    private bool CanBePressed => GetComponent<Selectable>() is not { } control || control.IsInteractable();

    public void OnPointerEnter(PointerEventData eventData) => _isInside = true;

    public void OnPointerExit(PointerEventData eventData) => _isInside = false;

    public void OnPointerDown(PointerEventData eventData)
    {
        if (eventData.button == PointerEventData.InputButton.Left)
        {
            Sink();
        }
    }

    public void OnPointerUp(PointerEventData eventData) => Rise();

    public void OnSubmit(BaseEventData eventData)
    {
        if (isActiveAndEnabled)
        {
            Sink();
            StartCoroutine(RiseLater());
        }
    }

    protected override void OnDisable()
    {
        Rise();
        (_isInside, _scale) = (false, 1);
        Tween.Kill(this);
        Resize(Vector3.one);
    }

    protected override void Update()
    {
        // Checked in each frame, since the control may be enabled or disabled while the pointer rests on it.
        var size = _isDown ? 0.97f : _isInside && CanBePressed ? hoverScale : 1;
        if (size != _scale)
        {
            _scale = size;
            Tween.Kill(this);
            Tween.To(() => transform.localScale, Resize, Vector3.one * size, _isDown ? SinkDuration : SpringDuration)
                .SetTarget(this).SetEase(Ease.OutBack).SetUnscaled();
        }
    }

    private void Sink()
    {
        if (_isDown || !CanBePressed)
        {
            return;
        }
        _isDown = true;
        LowerChildren(depth);
        if (GetComponent<Image>() is { } image && pressedSprite != null)
        {
            _normalSprite = image.sprite;
            image.sprite = pressedSprite;
        }
    }

    /// <summary>Waits in real time, since menus are also open while the game is paused.</summary>
    private IEnumerator RiseLater()
    {
        yield return new WaitForSecondsRealtime(SinkDuration * 2);
        Rise();
    }

    private void Rise()
    {
        if (!_isDown)
        {
            return;
        }
        _isDown = false;
        LowerChildren(-depth);
        if (GetComponent<Image>() is { } image && pressedSprite != null)
        {
            image.sprite = _normalSprite;
        }
    }

    private void LowerChildren(float by)
    {
        foreach (Transform child in transform)
        {
            child.localPosition -= new Vector3(0, by);
        }
    }

    /// <summary>Scales around the center, whatever the pivot: otherwise the control's text would slide aside.</summary>
    private void Resize(Vector3 scale)
    {
        var rect = (RectTransform)transform;
        if (rect.anchoredPosition != _assignedPosition)
        {
            // The screen or a list has moved the control meanwhile.
            _restPosition = rect.anchoredPosition;
        }
        rect.localScale = scale;
        rect.anchoredPosition = _assignedPosition = _restPosition + rect.rect.center * (1 - scale.x);
    }
}
