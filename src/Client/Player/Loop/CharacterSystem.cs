namespace CharacterLoop;

/// <summary>One of the systems that update all characters. It has no state of its own.</summary>
public abstract class CharacterSystem
{
    /// <summary>At a lower time scale, as just after a punch, characters aren't held upright: slow motion looks better with limp bodies.</summary>
    private const float MinStandingTimeScale = 0.1f;

    /// <summary>True for systems that stop below <see cref="MinStandingTimeScale"/>.</summary>
    protected virtual bool pausesInDeepSlowMotion => false;

    public void Run(List<Entity> entities)
    {
        if (pausesInDeepSlowMotion && Time.timeScale < MinStandingTimeScale)
        {
            return;
        }
        var dt = Time.deltaTime;
        foreach (var entity in entities)
        {
            // Dirty characters are about to be removed.
            if (entity.IsDirty)
            {
                continue;
            }
            try
            {
                Run(entity, dt);
            }
            catch (Exception e)
            {
                // An error in one character must not stop the others.
                Debug.LogException(e, entity.misc);
            }
        }
    }

    protected abstract void Run(Entity entity, float dt);
}
