using EngineApi.UI;

namespace Client.Ui;

/// <summary>A label that is as wide as its text up to a limit, and then wraps.</summary>
public sealed class WrapLabelLayout : ScriptBehaviour
{
    public ContentSizeFitter? contentSizeFitter { get; set; }

    public RectTransform? rootRT { get; set; }

    public Text? txt_Content { get; set; }

    /// <summary>The limit, and the height of one line.</summary>
    public Vector2 m_FixedSize { get; set; } = new(100, 30);

    public void SetText(string text)
    {
        if (contentSizeFitter == null || rootRT == null || txt_Content == null)
        {
            return;
        }
        txt_Content.text = text;
        var wraps = txt_Content.preferredWidth > m_FixedSize.x;
        contentSizeFitter.horizontalFit = wraps ? ContentSizeFitter.FitMode.Unconstrained : ContentSizeFitter.FitMode.PreferredSize;
        contentSizeFitter.verticalFit = wraps ? ContentSizeFitter.FitMode.PreferredSize : ContentSizeFitter.FitMode.Unconstrained;
        rootRT.sizeDelta = m_FixedSize;
        LayoutRebuilder.ForceRebuildLayoutImmediate(rootRT);
    }
}

/// <summary>Fits the width of two images, the halves of a text's background, to the text.</summary>
public sealed class WTextFitter : ScriptBehaviour
{
    private const float Overlap = 3;

    private float _sideWidth;

    public Text? m_TxtContent { get; set; }

    public RectTransform? m_ImgLeft { get; set; }

    public RectTransform? m_ImgRight { get; set; }

    protected override void OnEnable()
    {
        if (m_TxtContent == null)
        {
            return;
        }
        _sideWidth = m_TxtContent.preferredWidth * 0.5f + Overlap;
        foreach (var side in (ReadOnlySpan<RectTransform?>)[m_ImgLeft, m_ImgRight])
        {
            if (side != null)
            {
                side.sizeDelta = new Vector2(_sideWidth, side.sizeDelta.y);
            }
        }
    }
}
