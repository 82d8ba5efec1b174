namespace Client.Community;

/// <summary>Tweens for the panels of plug-ins. Plug-ins can end or resume each by its id, and most also by their target.</summary>
public static class NimbraTween
{
    /// <summary>The maximum number of tweens at once, since all are updated in every frame.</summary>
    private const int MaxTweens = 1000;

    /// <summary>Only the tweens of plug-ins, so that plug-ins can't stop the game's own.</summary>
    private static readonly List<Tween> s_tweens = [];

    public static Tween DOPunchAnchorPos(RectTransform target, Vector2 punch, float duration, int vibrato, float elasticity, bool snapping, string? id) =>
        Add(Tween.Punch(() => target.anchoredPosition3D, value => target.anchoredPosition3D = RoundIf(value, snapping),
            punch, duration, vibrato, elasticity), id, target);

    /// <param name="target">An id, or the target of tweens.</param>
    public static int Kill(object? target, bool complete) =>
        ForEach(tween => target is not null && (target.Equals(tween.id) || target.Equals(tween.target)), tween => tween.Kill(complete));

    /// <summary>Ends all tweens that plug-ins have started.</summary>
    public static int KillAll(bool complete) => ForEach(static _ => true, tween => tween.Kill(complete));

    public static int Play(object? target) =>
        ForEach(tween => tween.isPaused && target is not null && (target.Equals(tween.id) || target.Equals(tween.target)), static tween => tween.Play());

    private static int ForEach(Func<Tween, bool> predicate, Action<Tween> action)
    {
        var found = s_tweens.Where(tween => tween.isActive && predicate(tween)).ToList();
        found.ForEach(action);
        s_tweens.RemoveAll(static tween => !tween.isActive);
        return found.Count;
    }

    internal static Tween Add(Tween tween, string? id, object? target = null)
    {
        if (s_tweens.Count >= MaxTweens)
        {
            s_tweens.RemoveAll(static known => !known.isActive);
            if (s_tweens.Count >= MaxTweens)
            {
                tween.Kill(false);
                throw new InvalidOperationException("too many tweens at once");
            }
        }
        s_tweens.Add(tween);
        return tween.SetId(string.IsNullOrEmpty(id) ? null : id).SetTarget(target).SetUnscaled();
    }

    internal static Vector3 RoundIf(Vector3 value, bool snapping) =>
        snapping ? new Vector3(MathF.Round(value.x), MathF.Round(value.y), MathF.Round(value.z)) : value;
}
