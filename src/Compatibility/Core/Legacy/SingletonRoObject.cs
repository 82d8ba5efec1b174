namespace Client.Core.Legacy;

/// <summary>The only object of a type that derives from <see cref="RoObject"/>, created on first use.</summary>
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
