namespace GunSounds;

/// <summary>The voice of a character's automatic weapon. Loops begin and end between two shots, to the sample.</summary>
public sealed class GunSoundSource : ScriptBehaviour
{
    private readonly List<Layer> _layers = [];
    private GunSoundSetting? lastSetting;
    private float _volume = 1;
    private double startTime;

    /// <summary>A loop without an end is playing.</summary>
    private bool _needStop;

    private sealed record Layer(GunSoundSetting.GunSoundElement Sound, AudioSource Loop, AudioSource End);

    [NotCopied] public GunSoundSetting? setting { get; set; }

    [NotCopied]
    public float volume
    {
        get => _volume;
        set
        {
            _volume = Mathf.Clamp01(value);
            foreach (var layer in _layers)
            {
                layer.Loop.volume = layer.End.volume = layer.Sound.volume * _volume;
            }
        }
    }

    /// <summary>So many shots; 0 goes on until it is stopped.</summary>
    public void Play(int shot)
    {
        if (_needStop)
        {
            return;
        }
        Prepare();
        if (setting == null || setting.shotLoopInterval <= 0)
        {
            return;
        }
        startTime = AudioSettings.dspTime;
        foreach (var layer in _layers)
        {
            StartLoop(layer, setting.shotLoopInterval);
        }
        _needStop = shot < 1;
        if (!_needStop)
        {
            EndAt(startTime + setting.shotLoopInterval * shot);
        }
    }

    /// <summary>Ends an endless loop after the present shot.</summary>
    public void Stop()
    {
        if (!_needStop || setting == null)
        {
            return;
        }
        _needStop = false;
        var interval = setting.shotLoopInterval;
        EndAt(startTime + interval * (Math.Floor((AudioSettings.dspTime - startTime) / interval) + 1));
    }

    private void Prepare()
    {
        if (ReferenceEquals(setting, lastSetting))
        {
            return;
        }
        lastSetting = setting;
        foreach (var layer in _layers)
        {
            Destroy(layer.Loop.gameObject);
        }
        _layers.Clear();
        foreach (var sound in setting == null ? [] : setting.sounds)
        {
            var holder = new GameObject(sound.name) { hideFlags = HideFlags.HideAndDontSave };
            holder.transform.SetParent(transform, false);
            _layers.Add(new Layer(sound, AddSource(holder), AddSource(holder)));
            _layers[^1].Loop.loop = true;
        }
        volume = _volume;
    }

    private static AudioSource AddSource(GameObject holder)
    {
        var source = holder.AddComponent<AudioSource>();
        source.playOnAwake = false;
        return source;
    }

    /// <summary>Begins with any shot of the loop, so that no two bursts sound alike.</summary>
    private void StartLoop(Layer layer, float interval)
    {
        if (Pick(layer.Sound.loopEditorClips) is not { } clip)
        {
            return;
        }
        layer.Loop.Stop();
        layer.Loop.clip = clip;
        layer.Loop.time = Random.Range(0, Math.Max(1, (int)MathF.Round(clip.length / interval))) * interval;
        layer.Loop.PlayScheduled(startTime);
    }

    private void EndAt(double time)
    {
        foreach (var layer in _layers)
        {
            layer.Loop.SetScheduledEndTime(time);
            layer.End.clip = Pick(layer.Sound.endEditorClips);
            layer.End.PlayScheduled(time);
        }
    }

    private static AudioClip? Pick(AudioClip[] clips) => clips.Length == 0 ? null : clips[Random.Range(0, clips.Length)];
}
