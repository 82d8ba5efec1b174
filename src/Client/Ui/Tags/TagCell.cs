using Client.Core;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>One tag: a text on a colored background that fits its width.</summary>
public sealed class TagCell : ScriptBehaviour
{
    public Button? m_btn;
    public Text? m_txtContent;
    public Image? m_bg;

    /// <summary>The space on each side of the text.</summary>
    public float m_paddingL = 10;
    public Button? m_btnRemove;
    public CanvasGroup? m_canvasGroup;

    /// <summary>The increase of opacity per second.</summary>
    public float m_aniSpeed = 1;

    private int _tagId;
    private VoidFunc1<int>? _clickCallback;
    private VoidFunc1<int>? _removeCallback;
    private bool _isFadingIn;
    private float _alpha;

    public RectTransform RT => (RectTransform)transform;

    private float Scale => transform.localScale.x;

    /// <summary>Fills the tag, and returns its displayed width.</summary>
    internal float InitData(in TagData tag, bool fadesIn, VoidFunc1<int>? clickCallback, VoidFunc1<int>? removeCallback)
    {
        _tagId = tag.Id;
        _clickCallback = clickCallback;
        _removeCallback = removeCallback;
        _isFadingIn = false;
        gameObject.SetActive(true);
        SetAlpha(fadesIn ? 0 : 1);
        (m_txtContent!.text, m_txtContent.color) = (tag.Name, tag.TextColor);
        m_bg!.color = tag.Color;
        m_bg.enabled = !tag.HideBg;
        if (m_btnRemove != null)
        {
            m_btnRemove.gameObject.SetActive(tag.Id > 0);
        }
        var width = m_txtContent.preferredWidth + 2 * m_paddingL / Scale;
        m_bg.rectTransform.SetSizeWithCurrentAnchors(RectTransform.Axis.Horizontal, width);
        return width * Scale;
    }

    /// <summary>Places its upper left corner.</summary>
    internal void SetAnchorPos(float x, float y) =>
        RT.anchoredPosition = new Vector2(x + m_bg!.rectTransform.rect.width * Scale / 2, y - m_bg.rectTransform.rect.height * Scale / 2);

    /// <summary>Moves the tag sideways from where it is.</summary>
    internal void SetOffset(float x) => RT.anchoredPosition += new Vector2(x, 0);

    /// <summary>Places its left edge, centered vertically.</summary>
    internal void SetAnchorPosLeft(float x) => RT.anchoredPosition = new Vector2(x + m_bg!.rectTransform.rect.width * Scale / 2, 0);

    internal float GetNextLineY(float y, float gap) => y - m_bg!.rectTransform.rect.height - gap;

    /// <summary>Starts to fade the tag in.</summary>
    internal void StartAni() => _isFadingIn = true;

    /// <summary>Hides the tag.</summary>
    internal void OnHide()
    {
        gameObject.SetActive(false);
        SetAlpha(0);
    }

    protected override void Awake()
    {
        m_btn.Alive()?.onClick?.AddListener(() => _clickCallback?.Invoke(_tagId));
        m_btnRemove.Alive()?.onClick?.AddListener(() => _removeCallback?.Invoke(_tagId));
    }

    protected override void Update()
    {
        if (_isFadingIn)
        {
            SetAlpha(Math.Min(1, _alpha + Time.deltaTime * m_aniSpeed));
            _isFadingIn = _alpha < 1;
        }
    }

    protected override void OnDestroy() => (_clickCallback, _removeCallback) = (null, null);

    private void SetAlpha(float alpha)
    {
        _alpha = alpha;
        if (m_canvasGroup != null)
        {
            m_canvasGroup.alpha = alpha;
        }
    }
}

/// <param name="Id">The caller's id; -1 for the default tag, which is shown when there are no others.</param>
internal readonly record struct TagData(int Id, string Name, Color Color, Color TextColor, bool HideBg = false);
