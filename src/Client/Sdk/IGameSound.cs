namespace Client.Sdk;

/// <summary>Music and effects, which make way for voices and films.</summary>
public interface IGameSound
{
    /// <summary>Null while no scene of the game is there.</summary>
    static IGameSound? Live { get; set; }

    void PauseAudio();

    void ResumeAudio();

    /// <summary>Something that counts for the volumes has changed.</summary>
    void ApplyVolumes();
}
