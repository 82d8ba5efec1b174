using System.Collections;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Match;

/// <summary>Raises new levels from below, and lowers old ones, like the scenery of a theatre. Nothing in them moves by itself meanwhile.</summary>
internal static class LevelTransition
{
    private const float Depth = -24;
    private const float ArrivalDuration = 0.75f;
    private const float LeavingDuration = 0.5f;

    /// <summary>The part of its usual overshoot that an arriving level makes: with more, one would see where its scenery ends below.</summary>
    private const float Swing = 0.5f;

    /// <summary>Real seconds until the new level's background covers the old one's.</summary>
    private const float FadeDuration = 1;

    /// <summary>How far behind its place a level is while another one takes it. The cameras show no difference, but bodies there collide with nobody.</summary>
    private const float ParkingDistance = 60;

    /// <summary>The layers of this material are fixed in the world, so it has to know how far its level is from its place.</summary>
    private const string GroundMaterial = "Map/Ground.material";

    /// <summary>Moves the old level, or the street before the first one, out of the way. It stays visible while the next one is built in its place.</summary>
    public static void MoveAside(Component old) => old.transform.position = new Vector3(ParkingDistance, 0, 0);

    /// <summary>
    /// Keeps the level below the view until its large textures have been prepared, one per frame: otherwise the game would freeze when they appear.
    /// </summary>
    public static IEnumerator Prepare(SceneLevelInfo level)
    {
        level.gameObject.AddComponent<Sinking>();
        yield return null;
        foreach (var part in level.GetComponentsInChildren<SpriteRenderer>(true))
        {
            while (part != null && part.sprite.Alive()?.texture is Texture2D picture && !picture.PrepareToDraw())
            {
                yield return null;
            }
        }
        // Garbage is collected while nobody is playing; during the fight this would be a pause.
        GC.Collect(1);
    }

    /// <summary>Exchanges the levels at once, while a close-up hides them.</summary>
    public static void SwapInstantly(SceneLevelInfo level, SceneLevelInfo? old)
    {
        level.transform.position = Vector3.zero;
        level.GetComponentInChildren<SceneLevelBackwardsRenderer>()?.SetDefaultBgEffect(false);
        if (old != null)
        {
            SceneManager.UnloadSceneAsync(old.gameObject.scene!);
        }
    }

    /// <summary>Raises the level as soon as the other one is on its way down, so that nobody sees an empty scene.</summary>
    public static IEnumerator Arrive(SceneLevelInfo level, bool isAnotherLeaving)
    {
        if (isAnotherLeaving)
        {
            yield return new WaitForSecondsRealtime(LeavingDuration / 2);
        }
        yield return Move(level, Depth, 0, ArrivalDuration, Ease.OutBack);
    }

    public static IEnumerator Lower(SceneLevelInfo old)
    {
        yield return Move(old, 0, Depth, LeavingDuration, Ease.InQuad);
        yield return new WaitForSecondsRealtime(FadeDuration - LeavingDuration);
        if (old != null)
        {
            yield return SceneManager.UnloadSceneAsync(old.gameObject.scene!);
        }
    }

    private static IEnumerator Move(SceneLevelInfo level, float from, float to, float duration, Ease ease)
    {
        for (var time = 0f; time < duration && level != null; time += Time.unscaledDeltaTime)
        {
            var height = Mathf.LerpUnclamped(from, to, Easing.Evaluate(ease, time / duration));
            Raise(level, height > 0 ? height * Swing : height);
            yield return null;
        }
        if (level != null)
        {
            Raise(level, to);
        }
    }

    private static void Raise(SceneLevelInfo level, float height)
    {
        level.transform.position = level.transform.position with { y = height };
        // Only for the new level; the old one is out of the way.
        if (level.transform.position.x == 0)
        {
            Assets.Load<Material>(GroundMaterial)?.SetFloat("rise", height);
        }
    }

    /// <summary>
    /// Moves a new level below the view before it is drawn, but after all objects in it have started: gliders, chutes and birds store their position then, and
    /// belong to where the level will be.
    /// </summary>
    private sealed class Sinking : ScriptBehaviour
    {
        protected override void LateUpdate()
        {
            transform.position = new Vector3(0, Depth, 0);
            Destroy(this);
        }
    }
}
