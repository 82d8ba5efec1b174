namespace ViviZoz.Framework;

/// <summary>Brings a service into the <see cref="ServiceCenter"/> on the same object, and goes.</summary>
public abstract class ServiceInstaller : ScriptBehaviour
{
    public bool EnableLog = true;

    internal abstract void _Install(ServiceCenter center);
}

/// <typeparam name="T">What others know the service by.</typeparam>
public abstract class ServiceInstaller<T> : ServiceInstaller where T : class
{
    protected abstract IService? Create();

    internal override void _Install(ServiceCenter center)
    {
        if (Create() is { } service)
        {
            center._AddRunner(new ServiceRunner<T>(center, service, EnableLog));
        }
    }
}
