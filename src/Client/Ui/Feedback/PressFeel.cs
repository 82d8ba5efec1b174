using System.Collections;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Makes a control feel like a thick key: it grows a little under the pointer, sinks when it is pressed and springs back.</summary>
public sealed class PressFeel : UIBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, ISubmitHandler
{
    private const float SinkTime = 0.06f;
    private const float SpringTime = 0.18f;

    private Sprite? _up;
    private Vector2 _place;
    private Vector2 _shown;
    private float _size = 1;
    private bool _isDown;
    private bool _isInside;

    /// <summary>Shown while it is pressed.</summary>
    public Sprite? pressedSprite { get; set; }

    /// <summary>How far the control's content sinks with it.</summary>
    public float depth { get; set; } = 4;

    /// <summary>The size under the pointer.</summary>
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
            StartCoroutine(RiseSoon());
        }
    }

    protected override void OnDisable()
    {
        Rise();
        (_isInside, _size) = (false, 1);
        Tween.Kill(this);
        Resize(Vector3.one);
    }

    protected override void Update()
    {
        // It may also be switched on or off while the pointer rests on it.
        var size = _isDown ? 0.97f : _isInside && CanBePressed ? hoverScale : 1;
        if (size != _size)
        {
            _size = size;
            Tween.Kill(this);
            Tween.To(() => transform.localScale, Resize, Vector3.one * size, _isDown ? SinkTime : SpringTime)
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
        Lower(depth);
        if (GetComponent<Image>() is { } image && pressedSprite != null)
        {
            _up = image.sprite;
            image.sprite = pressedSprite;
        }
    }

    /// <summary>In real time, since menus are also open while the game is paused.</summary>
    private IEnumerator RiseSoon()
    {
        yield return new WaitForSecondsRealtime(SinkTime * 2);
        Rise();
    }

    private void Rise()
    {
        if (!_isDown)
        {
            return;
        }
        _isDown = false;
        Lower(-depth);
        if (GetComponent<Image>() is { } image && pressedSprite != null)
        {
            image.sprite = _up;
        }
    }

    private void Lower(float by)
    {
        foreach (Transform child in transform)
        {
            child.localPosition -= new Vector3(0, by);
        }
    }

    /// <summary>Scales around the centre, whatever the pivot: otherwise the control's text would slide aside.</summary>
    private void Resize(Vector3 scale)
    {
        var key = (RectTransform)transform;
        if (key.anchoredPosition != _shown)
        {
            // Its screen or its list has put it there meanwhile.
            _place = key.anchoredPosition;
        }
        key.localScale = scale;
        key.anchoredPosition = _shown = _place + key.rect.center * (1 - scale.x);
    }
}
