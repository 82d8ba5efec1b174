namespace Client.Presentation;

/// <summary>Limits how many explosions are heard at once: collects their sounds for a moment, and plays only some of them.</summary>
public sealed class ExplosionAudioProcess : ScriptBehaviour
{
    private readonly List<ExplosionAudioInfo> _timeBatchAudios = [];
    private float _elapsedTime;

    /// <summary>How long sounds are collected.</summary>
    public float timeInSec = 0.1f;

    public int maxCount = 4;

    public void Add(ExplosionAudioInfo info)
    {
        if (_timeBatchAudios.Count <= maxCount)
        {
            _timeBatchAudios.Add(info);
        }
    }

    protected override void Update()
    {
        _elapsedTime += Time.deltaTime;
        if (_elapsedTime <= timeInSec)
        {
            return;
        }
        _elapsedTime = 0;
        if (Camera.main is { } camera)
        {
            for (var i = _timeBatchAudios.Count - 1; i >= 0; i--)
            {
                camera.gameObject.AddComponent<AutoDestroyAudio>().Play(_timeBatchAudios[i].clip, _timeBatchAudios[i].volume);
            }
        }
        _timeBatchAudios.Clear();
    }
}

public readonly record struct ExplosionAudioInfo(AudioClip clip, float volume);
