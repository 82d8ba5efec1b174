namespace ViviZoz.Framework;

/// <summary>Something that a scene's <see cref="ServiceCenter"/> starts, runs and ends.</summary>
public interface IService
{
    string Id { get; }

    /// <summary>Starts the service. When others can use it, it tells the runner.</summary>
    void Run(IServiceRunner runner);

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

/// <summary>A reference-counted object.</summary>
public abstract class CRef<T> where T : CRef<T>
{
    protected int refCount;

    public int RefCount => refCount;
}
