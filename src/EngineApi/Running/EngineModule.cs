namespace EngineApi;

/// <summary>A service of the engine (physics, sound, drawing...) with hooks for the phases of a frame.</summary>
public abstract class EngineModule : IDisposable
{
    /// <summary>Called before everything else in the frame: read input devices here.</summary>
    protected internal virtual void BeginFrame() { }

    /// <summary>Called after the FixedUpdate calls of a physics step.</summary>
    protected internal virtual void FixedStep() { }

    /// <summary>Called after all Update calls and coroutines, before LateUpdate: for animation and tweens.</summary>
    protected internal virtual void AfterUpdate() { }

    /// <summary>Called after LateUpdate: for layout, culling and sound positions.</summary>
    protected internal virtual void BeforeDraw() { }

    /// <summary>Only called with a window. During the call, moving objects have poses between their last two physics steps.</summary>
    protected internal virtual void Draw() { }

    public virtual void Dispose() { }
}
