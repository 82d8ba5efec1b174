namespace Client.Core.Legacy;

/// <summary>The process-wide object of a type of the older layer, initialized on first use.</summary>
public class SingletonRoObject<T> : RoObject where T : RoObject, new()
{
    private static T? _ins;

    public static T ins => GetInstance();

    public static T GetInstance()
    {
        if (_ins == null)
        {
            _ins = new T();
            _ins.Init();
        }
        return _ins;
    }

    public static void DestroyInstance()
    {
        _ins?.Dispose();
        _ins = null;
    }
}
