/*
 * Creates tweens for the properties of a Transform by handing a getter and a setter to the
 * factories of Tween. SetTarget ties each one to the transform, by which Tween.Kill and Tween.Play
 * can also find it. MoveTo, RotateTo and JumpTo work on the world position or rotation, the others
 * on local values. Tweens register themselves when created, so a caller only needs the result to
 * configure or control them.
 */
namespace EngineApi;

/// <summary>Tweens of objects in the scene; each ends with its object.</summary>
public static class TransformTweens
{
    public static Tween MoveTo(this Transform target, Vector3 end, float duration) =>
        Tween.To(() => target.position, value => target.position = value, end, duration).SetTarget(target);

    public static Tween LocalMoveTo(this Transform target, Vector3 end, float duration) =>
        Tween.To(() => target.localPosition, value => target.localPosition = value, end, duration).SetTarget(target);

    public static Tween ScaleTo(this Transform target, Vector3 end, float duration) =>
        Tween.To(() => target.localScale, value => target.localScale = value, end, duration).SetTarget(target);

    /// <summary>
    /// Scales evenly: an end of 2 becomes (2, 2, 2).
    /// </summary>
    public static Tween ScaleTo(this Transform target, float end, float duration) => target.ScaleTo(Vector3.one * end, duration);

    /// <summary>Rotates in the shorter direction.</summary>
    public static Tween RotateTo(this Transform target, Quaternion end, float duration) =>
        Tween.To(() => target.rotation, value => target.rotation = value, end, duration).SetTarget(target);

    public static Tween LocalRotateTo(this Transform target, Quaternion end, float duration) =>
        Tween.To(() => target.localRotation, value => target.localRotation = value, end, duration).SetTarget(target);

    /// <summary>
    /// The duration covers all jumps together, and fewer than one counts as one. With 2 jumps, the
    /// first peak, at the full height above the straight path, comes at a quarter of the duration.
    /// </summary>
    public static Tween JumpTo(this Transform target, Vector3 end, float height, int jumps, float duration) =>
        Tween.Jump(() => target.position, value => target.position = value, end, height, jumps, duration).SetTarget(target);

    /// <summary>
    /// The punch is an offset from the starting position, not an end position. The number of swings
    /// is vibrato times duration, but at least 1: 10 over 0.5 seconds gives 5.
    /// </summary>
    public static Tween PunchPosition(this Transform target, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1) =>
        Tween.Punch(() => target.localPosition, value => target.localPosition = value, punch, duration, vibrato, elasticity).SetTarget(target);

    public static Tween PunchScale(this Transform target, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1) =>
        Tween.Punch(() => target.localScale, value => target.localScale = value, punch, duration, vibrato, elasticity).SetTarget(target);

    public static Tween PunchRotation(this Transform target, Vector3 punch, float duration, int vibrato = 10, float elasticity = 1)
    {
        var (getter, setter) = GetRotationAccessors(target);
        return Tween.Punch(getter, setter, punch, duration, vibrato, elasticity).SetTarget(target);
    }

    /// <summary>
    /// The strength applies per axis, so an axis with 0 stays still.
    /// </summary>
    public static Tween ShakePosition(this Transform target, Vector3 strength, float duration, int vibrato = 10, bool fadeOut = true) =>
        Tween.Shake(() => target.localPosition, value => target.localPosition = value, strength, duration, vibrato, fadeOut).SetTarget(target);

    public static Tween ShakeScale(this Transform target, Vector3 strength, float duration, int vibrato = 10, bool fadeOut = true) =>
        Tween.Shake(() => target.localScale, value => target.localScale = value, strength, duration, vibrato, fadeOut).SetTarget(target);

    public static Tween ShakeRotation(this Transform target, Vector3 strength, float duration, int vibrato = 10, bool fadeOut = true)
    {
        var (getter, setter) = GetRotationAccessors(target);
        return Tween.Shake(getter, setter, strength, duration, vibrato, fadeOut).SetTarget(target);
    }

    // Angles are relative to the object's rotation at the beginning of the tween.
    private static (Func<Vector3>, Action<Vector3>) GetRotationAccessors(Transform target)
    {
        // Both delegates capture this variable. The getter stores the current rotation and reports
        // zero angles, so the tween swings around zero; it has to run before the setter, and
        // reading it again would move the base.
        var startRotation = Quaternion.identity;
        return (() =>
        {
            startRotation = target.localRotation;
            // Multiplying on the right turns the object about its own axes, starting from the
            // stored rotation, so the offsets of successive frames don't add up.
            return Vector3.zero;
        }, angles => target.localRotation = startRotation * Quaternion.Euler(angles));
    }
}
