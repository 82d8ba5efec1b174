using System.Collections;

namespace Client.Core;

/// <summary>Something that a resumable task can yield to wait for; it is asked once a frame.</summary>
public abstract class UserTypeWait : IEnumerator
{
    public object? Current => null;

    public bool MoveNext() => Loop();

    public void Reset() { }

    /// <summary>True while the wait lasts.</summary>
    public virtual bool Loop() => false;
}
