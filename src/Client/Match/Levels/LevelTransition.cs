using System.Collections;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Match;

/// <summary>Raises new levels from below, and lowers old ones, like stage scenery. The levels' objects don't move by themselves during this.</summary>
internal static class LevelTransition
{
    private const float HiddenHeight = -24;
    private const float ArrivalDuration = 0.75f;
    private const float LeavingDuration = 0.5f;

    /// <summary>How much of the easing's overshoot an arriving level uses: with more, the lower end of its scenery would be visible.</summary>
    private const float OvershootFactor = 0.5f;

    /// <summary>Real seconds until the new level's background covers the old one's.</summary>
    private const float FadeDuration = 1;

    /// <summary>How far behind the usual position a level is parked. It looks the same there, but its bodies collide with nothing.</summary>
    private const float ParkingDistance = 60;

    /// <summary>This material's pattern is fixed in the world, so it needs the level's current offset.</summary>
    private const string GroundMaterial = "Map/Ground.material";

    /// <summary>Moves a level, or the town where players waited, into the background, out of the next level's way. It stays visible.</summary>
    public static void MoveOutOfTheWay(Component old) => old.transform.position = new Vector3(ParkingDistance, 0, 0);

    /// <summary>
    /// Keeps the level below the view until its large textures have been uploaded, one per frame: otherwise the game would freeze when they appear.
    /// </summary>
    public static IEnumerator Prepare(SceneLevelInfo level)
    {
        level.gameObject.AddComponent<LowerAfterStart>();
        yield return null;
        foreach (var part in level.GetComponentsInChildren<SpriteRenderer>(true))
        {
            while (part != null && part.sprite.Alive()?.texture is Texture2D image && !image.PrepareToDraw())
            {
                yield return null;
            }
        }
        // Collects garbage while no level is running; during a fight this would cause a stutter.
        GC.Collect(1);
    }

    /// <summary>Exchanges the levels at once: while a close-up hides them, or when the same level has been reloaded.</summary>
    public static void SwapInstantly(SceneLevelInfo level, SceneLevelInfo? old)
    {
        level.transform.position = Vector3.zero;
        level.GetComponentInChildren<SceneLevelBackwardsRenderer>()?.SetDefaultBgEffect(false);
        if (old != null)
        {
            SceneManager.UnloadSceneAsync(old.gameObject.scene!);
        }
    }

    /// <summary>Raises the level as soon as the other one is on its way down, so that the scene is never empty.</summary>
    public static IEnumerator Arrive(SceneLevelInfo level, bool isAnotherLeaving)
    {
        if (isAnotherLeaving)
        {
            yield return new WaitForSecondsRealtime(LeavingDuration / 2);
        }
        yield return Move(level, HiddenHeight, 0, ArrivalDuration, Ease.OutBack);
    }

    public static IEnumerator LowerAndUnload(SceneLevelInfo old)
    {
        yield return Move(old, 0, HiddenHeight, LeavingDuration, Ease.InQuad);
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
            SetHeight(level, height > 0 ? height * OvershootFactor : height);
            yield return null;
        }
        if (level != null)
        {
            SetHeight(level, to);
        }
    }

    private static void SetHeight(SceneLevelInfo level, float height)
    {
        level.transform.position = level.transform.position with { y = height };
        // Only for the new level; the old one is parked.
        if (level.transform.position.x == 0)
        {
            Assets.Load<Material>(GroundMaterial)?.SetFloat("rise", height);
        }
    }

    /// <summary>
    /// Moves a new level below the view before it is drawn, but after all its objects have started: platforms, spawners and birds store their position when
    /// they start, so the level has to be in its final place until then.
    /// </summary>
    private sealed class LowerAfterStart : ScriptBehaviour
    {
        protected override void LateUpdate()
        {
            transform.position = new Vector3(0, HiddenHeight, 0);
            Destroy(this);
        }
    }
}
