namespace Client.Presentation;

/// <summary>
/// The mixer groups of sounds. What a template plays by itself belongs to "effects" (<c>outputAudioMixerGroup: effects</c>), so that it has the
/// player's volume for effects. Sounds to which code gives that volume have no group: otherwise it would apply twice.
/// </summary>
public static class AudioGroups
{
    /// <summary>The group's volume is only for fading; the player's volume for music is that of the audio source.</summary>
    public static AudioMixerGroup Music => AudioMixerGroup.GetOrCreate("music");

    public static AudioMixerGroup Effects => AudioMixerGroup.GetOrCreate("effects");
}
