using Client.Presentation;

namespace Client.Ui;

/// <summary>Plays the small sounds of screens, as loud as the player wants effects.</summary>
public static class UISounds
{
    /// <param name="name">A file in Audio/Sounds, without its ending.</param>
    public static void Play(string name)
    {
        var loudness = AudioMgr.GetVolume();
        if (name.Length > 0 && loudness > 0 && UIMgr.ins is { } screens && screens.GetComponent<AudioSource>() is { } speaker)
        {
            speaker.PlayOneShot(Assets.Load<AudioClip>($"Audio/Sounds/{name}.wav"), loudness);
        }
    }
}
