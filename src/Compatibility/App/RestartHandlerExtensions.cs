namespace Client.App;

/// <summary>Members of <see cref="RestartHandler"/> that only other people's scripts use.</summary>
public static class RestartHandlerExtensions
{
    /// <summary>Always empty: the game creates everything.</summary>
    public static List<object> _targets { get; } = [];

    /// <summary>Does nothing: the game creates everything.</summary>
    public static void FetchRestartTarget(object? target)
    {
    }
}
