/*
 * Plays clips through the AudioSource that Awake finds on the singleton's object, at the volume
 * set for effects. PlayOneShot does nothing without settings or a source, or at a volume of 0.001
 * or less.
 */
using Client.Core;

namespace Client.Presentation;

/// <summary>Plays a scene's sounds that belong to no object.</summary>
public sealed class CommonAudio : SceneSingleton<CommonAudio>
{
    private const float SilentVolume = 0.001f;

    private AudioSource? _source;

    public static void PlayOneShot(AudioClip? clip)
    {
        if (Settings.ins is { soundEffect: > SilentVolume } settings && ins?._source is { } source)
        {
            source.PlayOneShot(clip, settings.soundEffect);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        _source = GetComponent<AudioSource>();
    }
}
