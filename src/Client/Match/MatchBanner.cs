using Client.Core;

namespace Client.Match;

/// <summary>Shows large texts and titles over a match, one at a time: each new one replaces the last, and clears the hints.</summary>
public sealed class MatchBanner(GameMgr match)
{
    /// <summary>The distance from the lower edge of the screen to the middle of a text at the bottom.</summary>
    private const float LowerTextHeight = 74;

    private Action? _onReplaced;
    private Vector2? _textPosition;
    private double _textShownAt;

    /// <summary>Whether a text is shown at its usual position, over the notices, which are hidden meanwhile.</summary>
    internal bool HasTextOverNotices => Text is { text: not "" } label && label.rectTransform.anchoredPosition == _textPosition;

    /// <summary>Real seconds for which the text has been shown; infinite if there is none.</summary>
    internal float TextAge => Text is { text: not "" } ? (float)(Time.realtimeSinceStartup - _textShownAt) : float.PositiveInfinity;

    private EngineApi.UI.Text? Text => match.kingShowText.Alive();

    /// <param name="remove">Removes the new banner; called when the next one replaces it, even if it has already disappeared.</param>
    public void ReplaceCurrent(Action remove)
    {
        UIPopMsg.ClearHints();
        var previous = _onReplaced;
        _onReplaced = remove;
        previous?.Invoke();
    }

    /// <summary>Registers a callback that removes another effect over the match when a banner appears.</summary>
    public void RemoveWhenBannerAppears(Action remove) => _onReplaced += remove;

    /// <summary>Shows a text for a moment.</summary>
    /// <param name="isAtBottom">Whether to show it at the bottom of the screen instead of above its middle, where a boss or a race's results may be.</param>
    public void Show(string text, bool isAtBottom = false)
    {
        if (Text is not { } label)
        {
            return;
        }
        var area = label.rectTransform;
        _textPosition ??= area.anchoredPosition;
        area.anchoredPosition = _textPosition.Value;
        if (isAtBottom)
        {
            // Relative to the lower edge, since the height of the window varies.
            area.anchoredPosition += Vector2.up * (((RectTransform)area.parent!).rect.yMin + LowerTextHeight - area.localPosition.y);
        }
        ReplaceCurrent(() => label.text = "");
        (label.text, _textShownAt) = (text, Time.realtimeSinceStartup);
        match.StartCoroutine(match.ClearWinText(text));
    }
}
