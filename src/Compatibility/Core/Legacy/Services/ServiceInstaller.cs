namespace ViviZoz.Framework;

/// <summary>Creates a service for the <see cref="ServiceCenter"/> on the same object. The center then removes this component.</summary>
public abstract class ServiceInstaller : ScriptBehaviour
{
    public bool EnableLog = true;

    internal abstract void _Install(ServiceCenter center);
}

/// <typeparam name="T">The service's log is named after the namespace of this type.</typeparam>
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
