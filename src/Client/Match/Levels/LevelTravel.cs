using System.Collections;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Match;

/// <summary>Levels come up from below and sink away again, like the scenery of a theatre. Nothing in them moves by itself meanwhile.</summary>
internal static class LevelTravel
{
    private const float Depth = -24;
    private const float ArrivalTime = 0.75f;
    private const float LeavingTime = 0.5f;

    /// <summary>Of the way that an arriving level would swing over its place: beyond that its scenery shows where it ends below.</summary>
    private const float Swing = 0.5f;

    /// <summary>Real seconds until the new level's background covers the old one's.</summary>
    private const float FadeTime = 1;

    /// <summary>The cameras don't see how far behind something is, but bodies there bump into nobody.</summary>
    private const float OutOfTheWay = 60;

    /// <summary>The layers in its faces lie in the world, so they are told how far their level is from its place.</summary>
    private const string GroundLook = "Map/Ground.material";

    /// <summary>The old level, or the street before the first one, stays to be seen while the next one is built in its place.</summary>
    public static void MakeWay(Component old) => old.transform.position = new Vector3(OutOfTheWay, 0, 0);

    /// <summary>Below the stage until its large pictures are there: one a frame, or the game would stand still when they come into sight.</summary>
    public static IEnumerator GetReady(SceneLevelInfo level)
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
        // Nobody plays now; in the fight it would be a pause.
        GC.Collect(1);
    }

    /// <summary>Behind the curtain, without a journey.</summary>
    public static void Exchange(SceneLevelInfo level, SceneLevelInfo? old)
    {
        level.transform.position = Vector3.zero;
        level.GetComponentInChildren<SceneLevelBackwardsRenderer>()?.SetDefaultBgEffect(false);
        if (old != null)
        {
            SceneManager.UnloadSceneAsync(old.gameObject.scene!);
        }
    }

    /// <summary>As soon as the other one is on its way down: nobody shall see an empty stage.</summary>
    public static IEnumerator Arrive(SceneLevelInfo level, bool isAnotherLeaving)
    {
        if (isAnotherLeaving)
        {
            yield return new WaitForSecondsRealtime(LeavingTime / 2);
        }
        yield return Move(level, Depth, 0, ArrivalTime, Ease.OutBack);
    }

    public static IEnumerator Leave(SceneLevelInfo old)
    {
        yield return Move(old, 0, Depth, LeavingTime, Ease.InQuad);
        yield return new WaitForSecondsRealtime(FadeTime - LeavingTime);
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
        // Of two levels one looks at the new one; the old one is out of the way.
        if (level.transform.position.x == 0)
        {
            Assets.Load<Material>(GroundLook)?.SetFloat("rise", height);
        }
    }

    /// <summary>
    /// Takes a new level below the stage before it is drawn, but after all in it has started: gliders, chutes and birds note where they are then,
    /// and belong where the level will stand.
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
