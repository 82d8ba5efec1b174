using Client.Data;

namespace Client.Presentation;

/// <summary>In scenes that begin with music: puts the stored volumes into force, and stores them as on the first time.</summary>
public sealed class AudioVolume : ScriptBehaviour
{
    private const float MiddleVolume = 0.5f;

    protected override void Start()
    {
        if (Settings.ins is { } settings)
        {
            settings.SetMusicVolume(Read("music_on", "volume"));
            settings.SetEffectVolume(Read("music_effect_on", "soundEffect"));
        }
    }

    private static float Read(string isOn, string volume)
    {
        if (!Preferences.HasKey(isOn))
        {
            Preferences.SetInt(isOn, 1);
        }
        if (!Preferences.HasKey(volume))
        {
            Preferences.SetFloat(volume, MiddleVolume);
        }
        return Preferences.GetInt(isOn) == 1 ? Preferences.GetFloat(volume) : 0;
    }
}
