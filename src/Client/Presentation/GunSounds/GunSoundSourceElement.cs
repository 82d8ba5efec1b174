/*
 * GunSoundSource creates one of these for each layer and calls either StartLoop and later
 * SwitchToTail, or only PlayTail for a gun without loops. The loop's source is reused for every
 * burst, while each tail gets a child object of its own, so that an old tail can fade out under
 * the next sound. Only the newest tail is kept in a field and follows changes of volume and
 * settings. Scheduled times are on the clock of AudioSettings.dspTime, which keeps the layers in
 * step.
 */
namespace GunSounds;

/// <summary>Plays one layer of a gun's sound: a loop, and the tail of the last burst.</summary>
internal sealed class GunSoundSourceElement
{
    private readonly GunSoundSetting.GunSoundElement _setting;
    private readonly GunSoundSource _gunSound;
    private readonly GameObject _gameObject;
    private readonly AudioSource _loopAudioSource;
    private AudioSource? _endAudioSource;

    public GunSoundSourceElement(GunSoundSource source, GunSoundSetting.GunSoundElement setting)
    {
        (this._gunSound, this._setting) = (source, setting);
        _gameObject = AddObject(setting.name, source.transform);
        _loopAudioSource = AddSource(_gameObject);
        _loopAudioSource.loop = true;
        // The nullable float makes Max return null for an empty list instead of throwing, so a
        // layer without tails counts as 0 seconds.
        maxEndSoundDuration = setting.endClips.Max(static clip => clip == null ? 0 : (float?)clip.length) ?? 0;
    }

    public float maxEndSoundDuration { get; }

    /// <summary>Begins at a random shot of the loop, so that bursts vary.</summary>
    public void StartLoop(double time, float shotInterval)
    {
        _loopAudioSource.Stop();
        FadeOutTail(shotInterval);
        if (_setting.loopClips.Length == 0)
        {
            return;
        }
        var clip = PickRandom(_setting.loopClips);
        // A clip of 1 second with an interval of 0.1 holds 10 shots, so it starts at 0, 0.1 and so
        // on up to 0.9. A missing clip, or one that rounds to no shots, starts at 0.
        var shots = clip == null ? 1 : (int)MathF.Round(clip.length / shotInterval);
        _loopAudioSource.clip = clip;
        _loopAudioSource.time = shots > 0 ? Random.Range(0, shots) * shotInterval : 0;
        _loopAudioSource.PlayScheduled(time);
    }

    /// <summary>The tail begins exactly where the loop ends.</summary>
    public void SwitchToTail(double time)
    {
        _loopAudioSource.SetScheduledEndTime(time);
        AddTail().PlayScheduled(time);
    }

    /// <summary>Plays a single shot, which only has a tail.</summary>
    public void PlayTail()
    {
        const float Overlap = 0.1f;
        FadeOutTail(Overlap);
        var tail = AddTail();
        tail.Play();
        // The extra time lets the clip finish first. If another shot comes earlier, the fade
        // destroys the tail instead.
        Object.Destroy(tail.gameObject, (tail.clip == null ? 0 : tail.clip.length) + Overlap);
    }

    public void SetVolume(float loudness)
    {
        // The distance already counts in the loudness passed in, and the layer's own curve on the
        // source is applied on top. For example, 0.5 for a reverb layer of volume 0.8 at
        // reverbVolume 0.5 gives 0.2.
        loudness *= _setting.volume * (_setting.isReverb ? _gunSound.reverbVolume : 1);
        _loopAudioSource.volume = loudness;
        if (_endAudioSource != null)
        {
            _endAudioSource.volume = loudness;
        }
    }

    /// <summary>Takes over changed settings of the <see cref="GunSoundSource"/>.</summary>
    public void Refresh()
    {
        CopySettings(_loopAudioSource);
        if (_endAudioSource != null)
        {
            CopySettings(_endAudioSource);
        }
    }

    /// <summary>
    /// Tails are children of this object, so they end with it, even in the middle of a fade.
    /// </summary>
    public void Destroy() => Object.Destroy(_gameObject);

    private static GameObject AddObject(string name, Transform parent)
    {
        var child = new GameObject(name) { hideFlags = HideFlags.HideAndDontSave };
        child.transform.SetParent(parent, false);
        return child;
    }

    private static AudioClip? PickRandom(AudioClip?[] clips) => clips.Length == 0 ? null : clips[Random.Range(0, clips.Length)];

    private AudioSource AddTail()
    {
        _endAudioSource = AddSource(AddObject("end", _gameObject.transform));
        _endAudioSource.clip = PickRandom(_setting.endClips);
        // The volume of the whole sound, not of its last layer.
        SetVolume(_gunSound.lastElementVolume);
        return _endAudioSource;
    }

    private void FadeOutTail(float fade)
    {
        if (_endAudioSource != null)
        {
            _gunSound.FadeOut(_endAudioSource, fade);
        }
        // From here on the coroutine alone sets the old tail's volume and destroys it; if the
        // field kept it, SetVolume would undo the fade in each frame.
        _endAudioSource = null;
    }

    private AudioSource AddSource(GameObject holder)
    {
        var source = holder.AddComponent<AudioSource>();
        source.playOnAwake = false;
        source.volume = _setting.volume * _gunSound.volume;
        source.rolloffMode = AudioRolloffMode.Custom;
        source.customRolloffCurve = _setting.volumeCurve;
        source.spatialBlendCurve = _setting.spatialBlendCurve;
        CopySettings(source);
        if (_setting.useLowPassFilter)
        {
            var filter = holder.AddComponent<AudioLowPassFilter>();
            filter.lowpassResonanceQ = _setting.lowpassResonanceQ;
            filter.customCutoffCurve = _setting.lowPassFilterCurve;
        }
        return source;
    }

    private void CopySettings(AudioSource source)
    {
        source.outputAudioMixerGroup = _gunSound.outputAudioMixerGroup;
        source.priority = _gunSound.priority;
        source.maxDistance = _gunSound.maxDistance;
    }
}
