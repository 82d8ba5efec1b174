namespace Client.Sdk;

/// <summary>Music and sound effects, which are muted during voice messages and full-screen videos.</summary>
public interface IGameSound
{
    /// <summary>Null while no scene of the game is loaded.</summary>
    static IGameSound? Live { get; set; }

    /// <summary>A factor for all volumes.</summary>
    static float Scale { get; set; } = 1;

    void PauseAudio();

    void ResumeAudio();

    /// <summary>Called when something that affects the volumes has changed.</summary>
    void ApplyVolumes();
}
