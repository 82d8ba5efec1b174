namespace Client.Presentation;

/// <summary>The announcer's reaction to an event. Scripts choose it; the game only reports the events.</summary>
public sealed record AudioEffectInfo(string audioPath, string[] audioNames, bool playInQueue, float delayTime)
{
    private static readonly Dictionary<AudioEvents, AudioEffectInfo> s_audioDict = [];

    /// <summary>Sets the reaction to an event. The name can list several sounds, separated by semicolons: each time a random one is played.</summary>
    /// <param name="isQueued">1 if the sound waits until the announcer is free; otherwise it is played at once.</param>
    public static void RegisterAudioInfo(int audioEventInt, string path, string name, int isQueued, float delay)
    {
        if (audioEventInt > 0 && !string.IsNullOrEmpty(path) && !string.IsNullOrEmpty(name))
        {
            s_audioDict[(AudioEvents)audioEventInt] = new AudioEffectInfo(path, name.Split(';'), isQueued == 1, delay);
        }
    }

    public static void ClearAudioInfos() => s_audioDict.Clear();

    internal static AudioEffectInfo? Find(AudioEvents audioEvent) => s_audioDict.GetValueOrDefault(audioEvent);
}
