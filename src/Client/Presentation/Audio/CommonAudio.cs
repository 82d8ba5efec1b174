using Client.Data;

namespace Client.Presentation;

/// <summary>A scene's loudspeaker for sounds that belong to nobody.</summary>
public sealed class CommonAudio : ScriptBehaviour
{
    private const float Silent = 0.001f;

    private static CommonAudio? s_ins;

    private AudioSource? au;

    public static CommonAudio? ins => s_ins == null ? null : s_ins;

    public static void PlayOneShot(AudioClip? clip)
    {
        if (Settings.ins is { soundEffect: > Silent } settings && ins?.au is { } source)
        {
            source.PlayOneShot(clip, settings.soundEffect);
        }
    }

    protected override void Awake()
    {
        s_ins = this;
        au = GetComponent<AudioSource>();
    }

    protected override void OnDestroy() => s_ins = null;
}
