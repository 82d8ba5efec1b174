using System.Reflection;

namespace EngineApi;

/// <summary>
/// The name in which scripts that nobody knows have something done. Whatever they leave behind for later (a call by name, a listener in a
/// template) keeps it, so that it can do no more then than they could themselves.
/// </summary>
/// <param name="sees">Which objects of the scene they find.</param>
/// <param name="reaches">Which methods they can call.</param>
internal sealed class Stranger(int id, Func<GameObject, bool> sees, Func<MethodInfo, bool> reaches)
{
    /// <summary>How far objects may lie below each other: much of the engine goes down a tree by calling itself.</summary>
    private const int DeepestTree = 128;

    /// <summary>So many objects may come of one call.</summary>
    private const int MostMade = 20_000;

    /// <summary>For all its texts, and once more for what it logs, between two moments in which somebody counts what is there.</summary>
    private const int MostLetters = 200_000;

    private const int LongestText = 20_000;

    private int _made;
    private int _letters;
    private int _logged;

    public bool Sees(GameObject seen) => sees(seen);

    public bool MayCall(Object receiver, MethodInfo method) =>
        (receiver as GameObject ?? (receiver as Component)?.gameObject) is { } owner && sees(owner) && reaches(method);

    public void BeginCall() => _made = 0;

    public void BeginCount() => (_letters, _logged) = (0, 0);

    /// <summary>Throws when it makes too much at once.</summary>
    public int Make() => ++_made <= MostMade ? id : throw new InvalidOperationException("too many objects in one call");

    /// <summary>Throws for texts that would take long to lay out.</summary>
    public void Write(string text)
    {
        _letters += text.Length;
        if (text.Length > LongestText || _letters > MostLetters)
        {
            throw new InvalidOperationException("too much text");
        }
    }

    /// <summary>Whoever says too much isn't written down any more, or the disk would fill up.</summary>
    public bool MayLog(int letters)
    {
        if (_logged > MostLetters || letters > MostLetters)
        {
            return false;
        }
        _logged += letters;
        return true;
    }

    /// <summary>Throws when a tree would become too deep.</summary>
    public static void CheckDepth(Transform moved, Transform? parent)
    {
        var depth = HeightOf(moved);
        for (var at = parent; at is not null; at = at.parent)
        {
            depth++;
        }
        if (depth > DeepestTree)
        {
            throw new InvalidOperationException("objects lie too deep below each other");
        }
    }

    public T Do<T>(Func<T> action) => Object.scriptsAtWork.Do(id, this, action);

    private static int HeightOf(Transform top)
    {
        var height = 0;
        foreach (var child in top.children)
        {
            height = Math.Max(height, HeightOf(child));
        }
        return height + 1;
    }
}
