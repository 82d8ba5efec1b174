using Client.Core;

namespace Client.Match;

/// <summary>The single place for large texts and titles over a match: each new one replaces the last, and ends the hints.</summary>
public sealed class BannerSlot(GameMgr match)
{
    /// <summary>From the lower edge of the screen to the middle of a text that is shown below.</summary>
    private const float HeightBelow = 74;

    private Action? _leave;
    private Vector2? _textPlace;
    private double _textSince;

    /// <summary>A text is shown in its usual place, at the height of the notices.</summary>
    internal bool HasText => Text is { text: not "" } words && words.rectTransform.anchoredPosition == _textPlace;

    /// <summary>Real seconds for which the text has been shown; infinite if there is none.</summary>
    internal float TextAge => Text is { text: not "" } ? (float)(Time.realtimeSinceStartup - _textSince) : float.PositiveInfinity;

    private EngineApi.UI.Text? Text => match.kingShowText.Alive();

    /// <param name="leave">Removes the banner; also called if it has already disappeared.</param>
    public void Take(Action leave)
    {
        UIPopMsg.ClearHints();
        var before = _leave;
        _leave = leave;
        before?.Invoke();
    }

    /// <summary>For other effects over the match, which are removed when a banner appears.</summary>
    public void GiveWay(Action leave) => _leave += leave;

    /// <summary>Shows a text for a moment.</summary>
    /// <param name="isBelow">At the bottom of the screen instead of above its middle, so that it doesn't cover something large there.</param>
    public void Show(string text, bool isBelow = false)
    {
        if (Text is not { } words)
        {
            return;
        }
        var area = words.rectTransform;
        _textPlace ??= area.anchoredPosition;
        area.anchoredPosition = _textPlace.Value;
        if (isBelow)
        {
            // Whatever height the window has.
            area.anchoredPosition += Vector2.up * (((RectTransform)area.parent!).rect.yMin + HeightBelow - area.localPosition.y);
        }
        Take(() => words.text = "");
        (words.text, _textSince) = (text, Time.realtimeSinceStartup);
        match.StartCoroutine(match.ClearWinText(text));
    }
}
