using Client.Core;

namespace Client.Match;

/// <summary>The one place for big words over a match: whoever takes it sends away who had it before, and the hints.</summary>
public sealed class BannerPlace(GameMgr match)
{
    /// <summary>From the lower edge of the screen to the middle of words that stand below.</summary>
    private const float HeightBelow = 74;

    private Action? _leave;
    private Vector2? _textPlace;
    private double _textSince;

    /// <summary>A text stands in its usual place, at the height of the notices.</summary>
    internal bool HasText => Text is { text: not "" } words && words.rectTransform.anchoredPosition == _textPlace;

    /// <summary>Real seconds for which a text has stood; endless when there is none.</summary>
    internal float TextAge => Text is { text: not "" } ? (float)(Time.realtimeSinceStartup - _textSince) : float.PositiveInfinity;

    private EngineApi.UI.Text? Text => match.kingShowText.Alive();

    /// <param name="leave">Takes the banner down; also called when it is gone already.</param>
    public void Take(Action leave)
    {
        UIPopMsg.EndHints();
        var before = _leave;
        _leave = leave;
        before?.Invoke();
    }

    /// <summary>For what lies over the match without being big words: it leaves when some come.</summary>
    public void GiveWay(Action leave) => _leave += leave;

    /// <summary>Shows a text for a moment.</summary>
    /// <param name="isBelow">At the foot of the picture instead of above its middle, so that it doesn't cover something large there.</param>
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
            // However high the window is.
            area.anchoredPosition += Vector2.up * (((RectTransform)area.parent!).rect.yMin + HeightBelow - area.localPosition.y);
        }
        Take(() => words.text = "");
        (words.text, _textSince) = (text, Time.realtimeSinceStartup);
        match.StartCoroutine(match.ClearWinText(text));
    }
}
