namespace Client.Match;

/// <summary>The rules of a race to a finish line.</summary>
public interface IRace
{
    /// <summary>Null while there is no race.</summary>
    static IRace? Live { get; set; }

    /// <summary>Whether those who fall come back at their last checkpoint.</summary>
    bool EnableRevivePoint { get; }

    /// <summary>Something has crossed the finish line; the rules decide what counts.</summary>
    void OnTriggerEnterFinalPoint(Collider other);

    /// <summary>There is a new finish line.</summary>
    void ResetFinal();

    /// <summary>The player here has reached a checkpoint.</summary>
    void SetLastOfflineTime();
}
