namespace Client.Match;

/// <summary>What a race is told. Those who fall in it come back.</summary>
public interface IRace
{
    /// <summary>A level begins.</summary>
    void GameStart();

    /// <summary>The player here has come while the others run.</summary>
    void Watch();

    /// <summary>A runner has fallen. True when they lie there until the scripts bring them back.</summary>
    bool HoldsFallen();

    /// <summary>The runner here is out for so many real seconds.</summary>
    void ComesBackIn(int seconds);

    /// <summary>A runner is back.</summary>
    void CameBack();
}
