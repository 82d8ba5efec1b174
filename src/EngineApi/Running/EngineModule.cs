namespace EngineApi;

/// <summary>One service of the engine (physics, sound, drawing...) with its places in the frame.</summary>
public abstract class EngineModule : IDisposable
{
    /// <summary>Before anything else of the frame: read devices here.</summary>
    protected internal virtual void BeginFrame() { }

    /// <summary>After the FixedUpdate calls of a physics step.</summary>
    protected internal virtual void FixedStep() { }

    /// <summary>After all Update calls and resumed tasks, before LateUpdate: animation, tweens.</summary>
    protected internal virtual void AfterUpdate() { }

    /// <summary>After LateUpdate: layout, culling, sound positions.</summary>
    protected internal virtual void BeforeDraw() { }

    /// <summary>Only with a window, with the poses blended between two physics steps.</summary>
    protected internal virtual void Draw() { }

    public virtual void Dispose() { }
}
