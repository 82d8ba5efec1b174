namespace EngineApi;

/// <summary>Updates animators and tweens, after the frame's Update calls.</summary>
internal sealed class AnimationModule : EngineModule
{
    private readonly List<Animator?> _animators = [];

    public AnimationModule() => Assets.Register(AnimatorController.FromFile);

    public TweenRunner tweens { get; } = new();

    public void Add(Animator animator) => _animators.Add(animator);

    // The entry stays until the loop has ended: events of one animator may disable another.
    public void Remove(Animator animator) => _animators[_animators.IndexOf(animator)] = null;

    protected internal override void AfterUpdate()
    {
        for (var i = 0; i < _animators.Count; i++)
        {
            if (_animators[i] is { } animator)
            {
                // Limited, so that the movement can still be seen after a long frame.
                var seconds = animator.unscaledTime ? Math.Min(Time.unscaledDeltaTime, Time.maximumDeltaTime) : Time.deltaTime;
                SafeInvoker.Call(static (animator, seconds) => animator.Advance(seconds), animator, seconds, animator);
            }
        }
        _animators.RemoveAll(static animator => animator is null);
        tweens.Advance(Time.deltaTime, Time.unscaledDeltaTime);
    }
}
