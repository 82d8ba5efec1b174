namespace ViviZoz.Framework;

/// <summary>Manages one service from its start to its end.</summary>
public abstract class ServiceRunner(ServiceCenter center, IService service) : IServiceRunner
{
    /// <summary>Called when another service ends.</summary>
    public Action<IService>? OnShutdown;

    public IService Service => service;

    public bool _IsReady { get; private set; }

    public virtual void Ready() => _IsReady = true;

    public virtual void Startup() => service.Run(this);

    public virtual void Shutdown()
    {
        center._RemoveRunner(this);
        service.Terminate();
    }

    public void Pulse(float delta)
    {
        if (_IsReady)
        {
            service.Pulse(delta);
        }
    }
}

/// <typeparam name="T">The service's log is named after the namespace of this type.</typeparam>
public sealed class ServiceRunner<T>(ServiceCenter center, IService service, bool enableLog) : ServiceRunner(center, service) where T : class
{
    public Logger logger { get; } = new(typeof(T).Namespace ?? typeof(T).Name, center.LogType, enableLog);

    public override void Shutdown()
    {
        logger._Dispose();
        base.Shutdown();
    }
}
