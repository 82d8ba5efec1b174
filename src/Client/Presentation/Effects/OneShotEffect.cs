using Client.Core;

namespace Client.Presentation;

/// <summary>Shows flashes, smoke and splinters once, and then destroys them.</summary>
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
            particles.Stop(withChildren: false);
            particles.Play(withChildren: false);
        }
    }
}
