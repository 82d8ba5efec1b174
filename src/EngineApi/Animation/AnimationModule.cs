namespace EngineApi;

/// <summary>Moves animators and tweens on, after the frame's Update calls.</summary>
internal sealed class AnimationModule : EngineModule
{
    public TweenRunner tweens { get; } = new();

    protected internal override void AfterUpdate()
    {
        tweens.Advance(Time.deltaTime, Time.unscaledDeltaTime);
    }
}
