namespace Client.Presentation;

/// <summary>Lets the object's sound be heard where one sees it, as loud as the player wants effects, and not while the game stands still.</summary>
[RequireComponent(typeof(AudioSource))]
public sealed class EffectVolume : ScriptBehaviour
{
    /// <summary>How loud it is among the effects.</summary>
    public float volume = 1;

    /// <summary>What sounds on and on would be heard through a whole pause.</summary>
    internal static void RestWithGame(AudioSource source)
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
        // As fighters are.
        (source.spatialBlend, source.rolloffMode, source.minDistance, source.maxDistance) = (1, AudioRolloffMode.Linear, 30, 150);
    }

    protected override void Update() => RestWithGame(GetComponent<AudioSource>()!);
}
