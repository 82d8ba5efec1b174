namespace Client.Presentation;

/// <summary>Switches on music and effects that were never switched on or off, and applies the stored volumes.</summary>
public sealed class AudioVolume : ScriptBehaviour
{
    private const float DefaultVolume = 0.5f;

    protected override void Start()
    {
        if (Settings.ins is { } settings)
        {
            SetWhenMissing("music_on", "volume");
            SetWhenMissing("music_effect_on", "soundEffect");
            settings.SetMusicVolume(StoredVolume.Music);
            settings.SetEffectVolume(StoredVolume.Effects);
        }
    }

    private static void SetWhenMissing(string switchKey, string volumeKey)
    {
        if (!Preferences.HasKey(switchKey))
        {
            Preferences.SetInt(switchKey, 1);
        }
        if (!Preferences.HasKey(volumeKey))
        {
            Preferences.SetFloat(volumeKey, DefaultVolume);
        }
    }
}
