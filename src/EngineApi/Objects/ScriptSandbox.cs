using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>
/// The identity of a plug-in's scripts, with their permissions and limits. Whatever they leave for later (a call by name, a listener in a
/// template) keeps it, so that it can do no more then than they could themselves.
/// </summary>
/// <param name="sees">The objects of the scene that they have access to.</param>
/// <param name="reaches">The methods that they can call.</param>
/// <param name="clock">Limits the time for everything done on their behalf.</param>
internal sealed class ScriptSandbox(int id, Func<GameObject, bool> sees, Func<MethodInfo, bool> reaches, ScriptSandbox.Clock clock)
{
    /// <param name="Check">Throws if the time is up.</param>
    public readonly record struct Clock(Action Begin, Func<bool> HasTime, Action Check, Action End);

    private static readonly ConcurrentDictionary<int, ScriptSandbox> s_all = [];

    /// <summary>How deep objects may be nested: much of the engine walks the tree by recursion.</summary>
    private const int DeepestTree = 128;

    /// <summary>The most objects that one call may create.</summary>
    private const int MostMade = 20_000;

    /// <summary>The most characters in all its texts, and again in all that it logs, between two calls of <see cref="BeginCount"/>.</summary>
    private const int MostLetters = 200_000;

    private const int LongestText = 20_000;

    /// <summary>The most calls by name, which have no time limit.</summary>
    private const int MostActs = 1000;

    /// <summary>How deep events that raise each other may be nested.</summary>
    private const int DeepestActs = 32;

    /// <summary>The most vertices that it may rebuild between two calls of <see cref="BeginCount"/>.</summary>
    private const int MostCorners = 2_000_000;

    /// <summary>How many times the whole screen may be painted in a frame: the graphics card's time can't be measured for each plug-in.</summary>
    private const float MostScreens = 30;

    private (int Frame, float Screens) _covered;
    private int _made;
    private int _corners;
    private int _acts;
    private int _depth;
    private int _letters;
    private int _logged;

    /// <summary>The plug-in that created the object, if any. The ids of plug-ins are below 0.</summary>
    public static ScriptSandbox? CreatorOf(Object made) => made.maker < 0 ? s_all.GetValueOrDefault(made.maker) : null;

    /// <summary>The plug-in that created the object or one of its components, if any.</summary>
    public static ScriptSandbox? CreatorOn(GameObject place)
    {
        var maker = CreatorOf(place);
        for (var i = 0; maker is null && i < place.components.Count; i++)
        {
            maker = CreatorOf(place.components[i]);
        }
        return maker;
    }

    /// <summary>Whether a plug-in created the object, or one above it.</summary>
    public static bool HasCreated(GameObject made)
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

    /// <summary>False if there were too many calls by name, or if they call each other in circles.</summary>
    public bool MayAct() => _depth < DeepestActs && ++_acts <= MostActs;

    /// <summary>Called for each new object. Throws if there are too many at once.</summary>
    public int Make()
    {
        CheckTime();
        return ++_made <= MostMade ? id : throw new InvalidOperationException("too many objects in one call");
    }

    /// <summary>For long loops on its behalf: throws if the time is up.</summary>
    public void CheckTime() => clock.Check();

    /// <summary>Called when the engine begins to work for its objects in the scene, in a frame of the game. That uses up the same time.</summary>
    public void BeginCharge()
    {
        clock.Begin();
        _ = clock.HasTime();
    }

    public bool HasTime() => clock.HasTime();

    public void EndCharge() => clock.End();

    /// <summary>False if it has rebuilt so many vertices that the game would stop.</summary>
    public bool MayDraw(int corners) => (_corners += corners) <= MostCorners;

    /// <summary>False when it paints so much in this frame that the graphics card would take long.</summary>
    public bool MayCover(float screens)
    {
        _covered = (Time.frameCount, screens + (_covered.Frame == Time.frameCount ? _covered.Screens : 0));
        return _covered.Screens <= MostScreens;
    }

    /// <summary>Throws for texts whose layout would take too long.</summary>
    public void Write(string text)
    {
        _letters += text.Length;
        if (text.Length > LongestText || _letters > MostLetters)
        {
            throw new InvalidOperationException("too much text");
        }
    }

    /// <summary>False if it logs too much: that would fill the disk.</summary>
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
            throw new InvalidOperationException("objects are nested too deeply");
        }
    }

    public T Do<T>(Func<T> action)
    {
        _depth++;
        clock.Begin();
        try
        {
            clock.Check();
            return Object.scriptContext.Do(id, this, action);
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
