namespace Client.Presentation;

/// <summary>The announcer's reaction to an event. Scripts choose it; the game only reports the events.</summary>
public sealed record AudioEffectInfo(string audioPath, string[] audioNames, bool playInQueue, float delayTime)
{
    private static readonly Dictionary<AudioEvents, AudioEffectInfo> AudioDict = [];

    /// <summary>Each time, one of the sounds in the name is picked; semicolons separate them. A queued event waits until the announcer is free.</summary>
    public static void RegisterAudioInfo(int audioEventInt, string path, string name, int inQueue, float delay)
    {
        if (audioEventInt > 0 && !string.IsNullOrEmpty(path) && !string.IsNullOrEmpty(name))
        {
            AudioDict[(AudioEvents)audioEventInt] = new AudioEffectInfo(path, name.Split(';'), inQueue == 1, delay);
        }
    }

    public static void ClearAudioInfos() => AudioDict.Clear();

    internal static AudioEffectInfo? Find(AudioEvents audioEvent) => AudioDict.GetValueOrDefault(audioEvent);
}
