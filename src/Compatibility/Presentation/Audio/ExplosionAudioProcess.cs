namespace Client.Presentation;

/// <summary>Limits how many explosions are heard at once: collects their sounds for a moment, and plays only the first few.</summary>
public sealed class ExplosionAudioProcess : ScriptBehaviour
{
    private readonly List<ExplosionAudioInfo> _collectedSounds = [];
    private float _elapsedTime;

    /// <summary>How long sounds are collected.</summary>
    public float timeInSec = 0.1f;

    /// <summary>Despite its name, one sound more than this can be played.</summary>
    public int maxCount = 4;

    public void Add(ExplosionAudioInfo info)
    {
        if (_collectedSounds.Count <= maxCount)
        {
            _collectedSounds.Add(info);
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
            for (var i = _collectedSounds.Count - 1; i >= 0; i--)
            {
                camera.gameObject.AddComponent<AutoDestroyAudio>().Play(_collectedSounds[i].clip, _collectedSounds[i].volume);
            }
        }
        _collectedSounds.Clear();
    }
}

public readonly record struct ExplosionAudioInfo(AudioClip clip, float volume);
