using Client.Core;

namespace Client.Presentation;

/// <summary>Flashes, smoke and splinters that show once and are gone.</summary>
public static class OneShotEffect
{
    public const float Seconds = 3;

    /// <summary>Null without a template.</summary>
    public static GameObject? Show(GameObject? template, Vector3 position, Quaternion rotation, float seconds = Seconds)
    {
        if (template == null)
        {
            return null;
        }
        var effect = Object.Instantiate(template, position, rotation);
        // Some templates set their own duration.
        if (effect.GetComponent<DestroyAfterTime>() is null)
        {
            effect.AddComponent<DestroyAfterTime>().time = effect.GetComponent<DelayAction>()?.delayTime ?? seconds;
        }
        effect.FetchComponent<DestroyWhenSceneChanged>();
        effect.SetActive(true);
        return effect;
    }

    /// <summary>Restarts all particles of an effect that is used again.</summary>
    public static void Restart(Component effect)
    {
        foreach (var particles in effect.GetComponentsInChildren<ParticleSystem>())
        {
            particles.Stop(false);
            particles.Play(false);
        }
    }
}
