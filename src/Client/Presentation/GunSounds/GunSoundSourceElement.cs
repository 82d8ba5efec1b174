namespace GunSounds;

/// <summary>The voice of one layer: a loop, and the tail of the last burst.</summary>
internal sealed class GunSoundSourceElement
{
    private readonly GunSoundSetting.GunSoundElement setting;
    private readonly GunSoundSource source;
    private readonly GameObject gameObject;
    private readonly AudioSource loopAudioSource;
    private AudioSource? endAudioSource;

    public GunSoundSourceElement(GunSoundSource source, GunSoundSetting.GunSoundElement setting)
    {
        (this.source, this.setting) = (source, setting);
        gameObject = AddObject(setting.name, source.transform);
        loopAudioSource = AddSource(gameObject);
        loopAudioSource.loop = true;
        maxEndSoundDuration = setting.endClips.Max(static clip => clip == null ? 0 : (float?)clip.length) ?? 0;
    }

    public float maxEndSoundDuration { get; }

    /// <summary>Begins with any shot of the loop, so that no two bursts sound alike.</summary>
    public void StartLoop(double time, float interval)
    {
        loopAudioSource.Stop();
        EndTail(interval);
        if (setting.loopClips.Length == 0)
        {
            return;
        }
        var clip = Pick(setting.loopClips);
        var shots = clip == null ? 1 : (int)MathF.Round(clip.length / interval);
        loopAudioSource.clip = clip;
        loopAudioSource.time = shots > 0 ? Random.Range(0, shots) * interval : 0;
        loopAudioSource.PlayScheduled(time);
    }

    /// <summary>The tail begins exactly where the loop ends.</summary>
    public void SwitchToTail(double time)
    {
        loopAudioSource.SetScheduledEndTime(time);
        AddTail().PlayScheduled(time);
    }

    /// <summary>One shot that is all tail.</summary>
    public void PlayTail()
    {
        const float Overlap = 0.1f;
        EndTail(Overlap);
        var tail = AddTail();
        tail.Play();
        Object.Destroy(tail.gameObject, (tail.clip == null ? 0 : tail.clip.length) + Overlap);
    }

    public void SetVolume(float loudness)
    {
        loudness *= setting.volume * (setting.isReverb ? source.reverbVolume : 1);
        loopAudioSource.volume = loudness;
        if (endAudioSource != null)
        {
            endAudioSource.volume = loudness;
        }
    }

    /// <summary>Takes over what the character's voice was told.</summary>
    public void Refresh()
    {
        Adjust(loopAudioSource);
        if (endAudioSource != null)
        {
            Adjust(endAudioSource);
        }
    }

    public void Destroy() => Object.Destroy(gameObject);

    private static GameObject AddObject(string name, Transform parent)
    {
        var made = new GameObject(name) { hideFlags = HideFlags.HideAndDontSave };
        made.transform.SetParent(parent, false);
        return made;
    }

    private static AudioClip? Pick(AudioClip?[] clips) => clips.Length == 0 ? null : clips[Random.Range(0, clips.Length)];

    private AudioSource AddTail()
    {
        endAudioSource = AddSource(AddObject("end", gameObject.transform));
        endAudioSource.clip = Pick(setting.endClips);
        SetVolume(source.lastElementVolume);
        return endAudioSource;
    }

    private void EndTail(float fade)
    {
        if (endAudioSource != null)
        {
            source.FadeOut(endAudioSource, fade);
        }
        endAudioSource = null;
    }

    private AudioSource AddSource(GameObject holder)
    {
        var made = holder.AddComponent<AudioSource>();
        made.playOnAwake = false;
        made.volume = setting.volume * source.volume;
        made.rolloffMode = AudioRolloffMode.Custom;
        made.customRolloffCurve = setting.volumeCurve;
        made.spatialBlendCurve = setting.spatialBlendCurve;
        Adjust(made);
        if (setting.useLowPassFilter)
        {
            var filter = holder.AddComponent<AudioLowPassFilter>();
            filter.lowpassResonanceQ = setting.lowpassResonanceQ;
            filter.customCutoffCurve = setting.lowPassFilterCurve;
        }
        return made;
    }

    private void Adjust(AudioSource made)
    {
        made.outputAudioMixerGroup = source.outputAudioMixerGroup;
        made.priority = source.priority;
        made.maxDistance = source.maxDistance;
    }
}
