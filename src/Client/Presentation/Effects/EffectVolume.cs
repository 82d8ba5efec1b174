namespace Client.Presentation;

/// <summary>Keeps the object's sound as loud as the player wants effects, and silent while the game stands still.</summary>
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
    }

    protected override void Update() => RestWithGame(GetComponent<AudioSource>()!);
}
