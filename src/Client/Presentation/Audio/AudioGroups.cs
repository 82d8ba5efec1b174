namespace Client.Presentation;

/// <summary>
/// The groups in which things sound. What a template plays by itself belongs to "effects" (<c>outputAudioMixerGroup: effects</c>), so that it is
/// as loud as the player wants effects. Sounds that code starts with that volume have no group.
/// </summary>
public static class AudioGroups
{
    /// <summary>The music's player volume is that of its source; this one is for fading.</summary>
    public static AudioMixerGroup Music => AudioMixerGroup.Find("music");

    public static AudioMixerGroup Effects => AudioMixerGroup.Find("effects");
}
