using System.Collections;

namespace Client.Core;

/// <summary>The base of user-defined waits that a coroutine can yield; each is checked once a frame.</summary>
public abstract class UserTypeWait : IEnumerator
{
    public object? Current => null;

    public bool MoveNext() => Loop();

    public void Reset() { }

    /// <summary>True while the wait lasts.</summary>
    public virtual bool Loop() => false;
}
