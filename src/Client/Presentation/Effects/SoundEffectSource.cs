namespace Client.Presentation;

/// <summary>Makes the object's sound a sound effect: it comes from the object, has the player's volume for effects, and pauses with the game.</summary>
[RequireComponent(typeof(AudioSource))]
public sealed class SoundEffectSource : ScriptBehaviour
{
    /// <summary>Relative to other effects.</summary>
    public float volume = 1;

    /// <summary>Pauses a sound while the game is paused: a looped one would otherwise be audible during the whole pause.</summary>
    internal static void PauseWithGame(AudioSource source)
    {
        if (Time.timeScale > 0)
        {
            source.UnPause();
        }
        else
        {
            source.Pause();
        }
    }

    protected override void OnEnable()
    {
        var source = GetComponent<AudioSource>()!;
        (source.outputAudioMixerGroup, source.volume) = (AudioGroups.Effects, volume);
        // The same distances as for the sounds of fighters.
        source.spatialBlend = 1;
        source.rolloffMode = AudioRolloffMode.Linear;
        source.minDistance = 30;
        source.maxDistance = 150;
    }

    protected override void Update() => PauseWithGame(GetComponent<AudioSource>()!);
}
