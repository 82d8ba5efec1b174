using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>
/// The name in which scripts that nobody knows have something done. Whatever they leave behind for later (a call by name, a listener in a
/// template) keeps it, so that it can do no more then than they could themselves.
/// </summary>
/// <param name="sees">Which objects of the scene they find.</param>
/// <param name="reaches">Which methods they can call.</param>
/// <param name="clock">How long all of it may take.</param>
internal sealed class Stranger(int id, Func<GameObject, bool> sees, Func<MethodInfo, bool> reaches, Stranger.Clock clock)
{
    /// <param name="Check">Throws when time is up.</param>
    public readonly record struct Clock(Action Begin, Func<bool> HasTime, Action Check, Action End);

    private static readonly ConcurrentDictionary<int, Stranger> s_all = [];

    /// <summary>How far objects may lie below each other: much of the engine goes down a tree by calling itself.</summary>
    private const int DeepestTree = 128;

    /// <summary>So many objects may come of one call.</summary>
    private const int MostMade = 20_000;

    /// <summary>For all its texts, and once more for what it logs, between two moments in which somebody counts what is there.</summary>
    private const int MostLetters = 200_000;

    private const int LongestText = 20_000;

    /// <summary>Calls by name, which nobody's clock watches.</summary>
    private const int MostActs = 1000;

    /// <summary>Events that lead to each other.</summary>
    private const int DeepestActs = 32;

    /// <summary>For all that it draws anew between two counts.</summary>
    private const int MostCorners = 2_000_000;

    /// <summary>So many times the whole screen may be painted in a frame: the graphics card has no clock for each.</summary>
    private const float MostScreens = 30;

    private (int Frame, float Screens) _covered;
    private int _made;
    private int _corners;
    private int _acts;
    private int _depth;
    private int _letters;
    private int _logged;

    /// <summary>Who has made it, when that was a stranger. Their numbers are below 0.</summary>
    public static Stranger? MakerOf(Object made) => made.maker < 0 ? s_all.GetValueOrDefault(made.maker) : null;

    /// <summary>Who has made the object, or something on it.</summary>
    public static Stranger? MakerOn(GameObject place)
    {
        var maker = MakerOf(place);
        for (var i = 0; maker is null && i < place.components.Count; i++)
        {
            maker = MakerOf(place.components[i]);
        }
        return maker;
    }

    /// <summary>Whether a stranger made the object, or one above it.</summary>
    public static bool HasPart(GameObject made)
    {
        var at = made.transform;
        while (at is not null && at.gameObject.maker >= 0)
        {
            at = at.parent;
        }
        return at is not null;
    }

    public void Enter() => s_all[id] = this;

    public void Leave() => s_all.TryRemove(id, out _);

    public bool Sees(GameObject seen) => sees(seen);

    public bool MayCall(Object receiver, MethodInfo method) =>
        (receiver as GameObject ?? (receiver as Component)?.gameObject) is { } owner && sees(owner) && reaches(method);

    public void BeginCall() => _made = 0;

    public void BeginCount() => (_made, _acts, _corners, _letters, _logged) = (0, 0, 0, 0, 0);

    /// <summary>False for one more call by name when there were too many, or when they go in circles.</summary>
    public bool MayAct() => _depth < DeepestActs && ++_acts <= MostActs;

    /// <summary>Throws when it makes too much at once.</summary>
    public int Make()
    {
        CheckTime();
        return ++_made <= MostMade ? id : throw new InvalidOperationException("too many objects in one call");
    }

    /// <summary>For long loops that run in its name: throws when it has taken too much time.</summary>
    public void CheckTime() => clock.Check();

    /// <summary>The engine works for what it has left in the scene, in a frame of the game's. That takes the same time away.</summary>
    public void BeginService()
    {
        clock.Begin();
        _ = clock.HasTime();
    }

    public bool HasTime() => clock.HasTime();

    public void EndService() => clock.End();

    /// <summary>False when its pictures have had so many corners that the game would stand still.</summary>
    public bool MayDraw(int corners) => (_corners += corners) <= MostCorners;

    /// <summary>False when it paints so much in this frame that the graphics card would take long.</summary>
    public bool MayCover(float screens)
    {
        _covered = (Time.frameCount, screens + (_covered.Frame == Time.frameCount ? _covered.Screens : 0));
        return _covered.Screens <= MostScreens;
    }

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

    public T Do<T>(Func<T> action)
    {
        _depth++;
        clock.Begin();
        try
        {
            clock.Check();
            return Object.scriptsAtWork.Do(id, this, action);
        }
        finally
        {
            clock.End();
            _depth--;
        }
    }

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
