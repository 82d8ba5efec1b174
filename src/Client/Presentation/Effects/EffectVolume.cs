namespace Client.Presentation;

/// <summary>Keeps the object's sound as loud as the player wants effects.</summary>
[RequireComponent(typeof(AudioSource))]
public sealed class EffectVolume : ScriptBehaviour
{
    /// <summary>How loud it is among the effects.</summary>
    public float volume = 1;

    protected override void OnEnable()
    {
        var source = GetComponent<AudioSource>()!;
        (source.outputAudioMixerGroup, source.volume) = (AudioGroups.Effects, volume);
    }
}
