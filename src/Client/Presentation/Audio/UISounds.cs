namespace Client.Presentation;

/// <summary>Plays the small sounds of screens, with the player's volume for effects.</summary>
public static class UISounds
{
    /// <summary>Set by the root of the screens.</summary>
    public static AudioSource? Source { get; set; }

    /// <param name="name">A file in Audio/Sounds, without its extension.</param>
    public static void Play(string name)
    {
        var loudness = AudioMgr.GetVolume();
        if (name.Length > 0 && loudness > 0 && Source.Alive() is { } speaker)
        {
            speaker.PlayOneShot(Assets.Load<AudioClip>($"Audio/Sounds/{name}.wav"), loudness);
        }
    }
}
