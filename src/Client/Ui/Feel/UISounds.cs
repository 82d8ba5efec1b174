using Client.Data;

namespace Client.Ui;

/// <summary>Plays the small sounds of screens, as loud as the player wants effects.</summary>
public static class UISounds
{
    /// <param name="name">A file in Audio/Sounds, without its ending.</param>
    public static void Play(string name)
    {
        if (name.Length > 0 && UIMgr.ins is { } screens && screens.GetComponent<AudioSource>() is { } speaker && Loudness > 0)
        {
            speaker.PlayOneShot(Assets.Load<AudioClip>($"Audio/Sounds/{name}.wav"), Loudness);
        }
    }

    // Between two scenes there are no settings at work, only the stored ones.
    private static float Loudness => Settings.ins is { } settings ? settings.soundEffect
        : Preferences.GetInt("music_effect_on") == 1 ? Preferences.GetFloat("soundEffect", 1) : 0;
}
