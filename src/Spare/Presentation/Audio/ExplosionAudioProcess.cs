namespace Client.Presentation;

/// <summary>Many explosions at once are one noise: collects their sounds and plays only some of each moment.</summary>
public sealed class ExplosionAudioProcess : ScriptBehaviour
{
    private readonly List<ExplosionAudioInfo> _timeBatchAudios = [];
    private float _elapsedTime;

    /// <summary>The length of a moment.</summary>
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
