namespace Client.Match;

/// <summary>The rules of a race to a finish line.</summary>
public interface IRace
{
    /// <summary>Null while there is no race.</summary>
    static IRace? Live { get; set; }

    /// <summary>The results are being shown: nobody comes back any more.</summary>
    bool IsDecided { get; }

    /// <summary>Whether those who fall come back at their last checkpoint.</summary>
    bool EnableRevivePoint { get; }

    /// <summary>A level begins.</summary>
    void GameStart();

    /// <summary>The player here has come into a level that runs already.</summary>
    void Watch();

    /// <summary>Somebody has fallen. True when they lie there until the scripts bring them back.</summary>
    bool HoldsFallen();

    /// <summary>The player here is out for so many real seconds.</summary>
    void ComesBackIn(int seconds);

    /// <summary>Somebody is back.</summary>
    void CameBack();

    /// <summary>Something has crossed the finish line; the rules decide what counts.</summary>
    void OnTriggerEnterFinalPoint(Collider other);

    /// <summary>The player here has reached a checkpoint.</summary>
    void SetLastOfflineTime();
}
