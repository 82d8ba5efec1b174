namespace EngineApi;

/// <summary>Calls code whose exceptions must not end a loop: they are logged, and the loop continues.</summary>
public static class SafeInvoker
{
    public static void Call(Action work) => Call(static work => work(), work);

    /// <param name="culprit">The object to name in the log.</param>
    public static void Call<T>(Action<T> work, T value, Object? culprit = null) => Call(static (work, value) => work(value), work, value, culprit);

    /// <param name="culprit">The object to name in the log.</param>
    public static void Call<T, U>(Action<T, U> work, T first, U second, Object? culprit = null)
    {
        try
        {
            work(first, second);
        }
        catch (Exception e)
        {
            Debug.LogException(e, culprit);
        }
    }

    /// <summary>Raises an event: all listeners are called, even if one of them fails.</summary>
    public static void CallAll(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            Call(listener);
        }
    }

    public static void CallAll<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            Call(listener, value);
        }
    }

    public static void CallAll<T, U>(Action<T, U>? listeners, T first, U second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            Call(listener, first, second);
        }
    }
}
