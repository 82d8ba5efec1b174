namespace EngineApi;

/// <summary>Changes a value from the current value to an end value.</summary>
/// <param name="blend">Interpolates between start and end; also beyond 0 and 1, for eases that overshoot.</param>
public sealed class ValueTween<T>(Func<T> getter, Action<T> setter, T end, float duration, Func<T, T, float, T> blend, Ease ease = Ease.OutQuad)
    : Tween(ease)
{
    private T _start = default!;

    public override float duration { get; } = Math.Max(0, duration);

    private protected override void Begin() => _start = getter();

    private protected override void Apply(float progress) => setter(blend(_start, end, progress));
}
