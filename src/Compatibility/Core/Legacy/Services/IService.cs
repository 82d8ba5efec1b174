namespace ViviZoz.Framework;

/// <summary>A service that a scene's <see cref="ServiceCenter"/> starts, updates and stops.</summary>
public interface IService
{
    string Id { get; }

    /// <summary>Starts the service, which notifies the runner when it is ready.</summary>
    void Run(IServiceRunner runner);

    /// <summary>Called in each frame once the service is ready.</summary>
    void Pulse(float delta);

    void Terminate();
}

/// <summary>A service that can draw a graph of its state for developers.</summary>
public interface IServiceGraph
{
    float Width { get; }

    float Height { get; }

    Texture2D Draw();
}

public interface IServiceRunner
{
    void Ready();
}

/// <summary>The base object of the framework.</summary>
public abstract class C0 : IDisposable
{
    private static int s_incrementId;

    public int runtimeId { get; } = Interlocked.Increment(ref s_incrementId);

    public virtual void Dispose() => GC.SuppressFinalize(this);
}

/// <summary>An object with a reference count, which derived classes have to update.</summary>
public abstract class CRef<T> where T : CRef<T>
{
    protected int refCount;

    public int RefCount => refCount;
}
