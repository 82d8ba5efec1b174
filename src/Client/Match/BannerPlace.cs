namespace Client.Match;

/// <summary>The one place for big words over a match: whoever takes it sends away who had it before.</summary>
public sealed class BannerPlace
{
    private Action? _leave;

    /// <param name="leave">Takes the banner down; also called when it is gone already.</param>
    public void Take(Action leave)
    {
        var before = _leave;
        _leave = leave;
        before?.Invoke();
    }
}
