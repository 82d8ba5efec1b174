namespace Client.Sdk;

/// <summary>Adverts that a plug-in can offer for a reward. The game has none.</summary>
public interface IRewardAdverts
{
    static IRewardAdverts? Live { get; set; }

    bool HasCached { get; }

    void Show();
}
