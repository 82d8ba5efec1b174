namespace Client.Core;

/// <summary>For loops that call others: what fails there is logged, and the rest goes on.</summary>
internal static class Guard
{
    public static void Call(Action work)
    {
        try
        {
            work();
        }
        catch (Exception e)
        {
            Debug.LogException(e);
        }
    }

    /// <summary>All who listen to an event hear it.</summary>
    public static void CallAll<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            Call(() => listener(value));
        }
    }
}
