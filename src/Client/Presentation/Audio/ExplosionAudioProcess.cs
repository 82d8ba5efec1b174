namespace Client.Presentation;

/// <summary>Many explosions at once are one noise: collects their sounds and plays only some of each moment.</summary>
public sealed class ExplosionAudioProcess : ScriptBehaviour
{
    private readonly List<ExplosionAudioInfo> timeBatchAudios = [];
    private float elapsedTime;

    /// <summary>The length of a moment.</summary>
    public float timeInSec = 0.1f;

    public int maxCount = 4;

    public void Add(ExplosionAudioInfo info)
    {
        if (timeBatchAudios.Count <= maxCount)
        {
            timeBatchAudios.Add(info);
        }
    }

    protected override void Update()
    {
        elapsedTime += Time.deltaTime;
        if (elapsedTime <= timeInSec)
        {
            return;
        }
        elapsedTime = 0;
        if (Camera.main is { } camera)
        {
            for (var i = timeBatchAudios.Count - 1; i >= 0; i--)
            {
                camera.gameObject.AddComponent<AutoDestroyAudio>().Play(timeBatchAudios[i].clip, timeBatchAudios[i].volume);
            }
        }
        timeBatchAudios.Clear();
    }
}

public readonly record struct ExplosionAudioInfo(AudioClip clip, float volume);
