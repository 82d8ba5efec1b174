using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>
/// The identity of a plug-in's scripts, with their permissions and limits. Calls that they defer (by name, or by a listener in a template) keep this
/// identity, so that the same restrictions apply to them.
/// </summary>
/// <param name="canSee">The objects of the scene that they have access to.</param>
/// <param name="canCall">The methods that they can call.</param>
/// <param name="timeLimit">Limits the time for everything done on their behalf.</param>
internal sealed class ScriptSandbox(int id, Func<GameObject, bool> canSee, Func<MethodInfo, bool> canCall, ScriptSandbox.TimeLimit timeLimit)
{
    /// <param name="HasTime">If the time is up, this also stops the scripts.</param>
    /// <param name="Check">Throws if the time is up.</param>
    public readonly record struct TimeLimit(Action Begin, Func<bool> HasTime, Action Check, Action End);

    private static readonly ConcurrentDictionary<int, ScriptSandbox> s_all = [];

    /// <summary>How deep objects may be nested: much of the engine walks the tree by recursion.</summary>
    private const int MaxTreeDepth = 128;

    /// <summary>The maximum number of objects that one call may create.</summary>
    private const int MaxObjectsPerCall = 20_000;

    /// <summary>The maximum number of characters in the plug-in's texts, and separately in its log, between two calls of <see cref="ResetCounters"/>.</summary>
    private const int MaxTotalTextLength = 200_000;

    private const int MaxTextLength = 20_000;

    /// <summary>The maximum number of calls by listeners in the plug-in's templates, between two calls of <see cref="ResetCounters"/>.</summary>
    private const int MaxListenerCalls = 1000;

    /// <summary>How deep events that raise each other may be nested.</summary>
    private const int MaxEventDepth = 32;

    /// <summary>The maximum number of vertices that the plug-in may rebuild between two calls of <see cref="ResetCounters"/>.</summary>
    private const int MaxVertices = 2_000_000;

    /// <summary>How many times the whole screen may be painted in a frame: the graphics card's time can't be measured for each plug-in.</summary>
    private const float MaxOverdraw = 30;

    private (int Frame, float Screens) _overdraw;
    private int _createdObjects;
    private int _vertices;
    private int _listenerCalls;
    private int _eventDepth;
    private int _textLength;
    private int _loggedLength;

    /// <summary>The plug-in that created the object, if any. The ids of plug-ins are below 0.</summary>
    public static ScriptSandbox? FindCreatingPlugin(Object createdObject) =>
        createdObject.creatorId < 0 ? s_all.GetValueOrDefault(createdObject.creatorId) : null;

    /// <summary>The plug-in that created the object or one of its components, if any.</summary>
    public static ScriptSandbox? FindCreatingPluginOnObject(GameObject target)
    {
        var creator = FindCreatingPlugin(target);
        for (var i = 0; creator is null && i < target.components.Count; i++)
        {
            creator = FindCreatingPlugin(target.components[i]);
        }
        return creator;
    }

    /// <summary>Whether a plug-in created the object, or one above it.</summary>
    public static bool IsCreatedByPlugin(GameObject createdObject)
    {
        var at = createdObject.transform;
        while (at is not null && at.gameObject.creatorId >= 0)
        {
            at = at.parent;
        }
        return at is not null;
    }

    public void Register() => s_all[id] = this;

    public void Unregister() => s_all.TryRemove(id, out _);

    public bool CanSee(GameObject target) => canSee(target);

    public bool MayCall(Object receiver, MethodInfo method) =>
        (receiver as GameObject ?? (receiver as Component)?.gameObject) is { } owner && canSee(owner) && canCall(method);

    public void ResetObjectCount() => _createdObjects = 0;

    public void ResetCounters() => _createdObjects = _listenerCalls = _vertices = _textLength = _loggedLength = 0;

    /// <summary>Counts a call by a listener in a template. False if there were too many, or if they call each other in circles.</summary>
    public bool TryCountListenerCall() => _eventDepth < MaxEventDepth && ++_listenerCalls <= MaxListenerCalls;

    /// <summary>Called for each new object; returns the plug-in's id. Throws if there are too many at once.</summary>
    public int CountObjectAndGetId()
    {
        CheckTime();
        return ++_createdObjects <= MaxObjectsPerCall ? id : throw new InvalidOperationException("too many objects in one call");
    }

    /// <summary>For long loops on the plug-in's behalf: throws if the time is up.</summary>
    public void CheckTime() => timeLimit.Check();

    /// <summary>Called when the engine starts to process the plug-in's objects in a frame, which uses up the same time limit.</summary>
    public void BeginTiming()
    {
        timeLimit.Begin();
        // Stops the plug-in's scripts if their time is up.
        _ = timeLimit.HasTime();
    }

    public bool HasTime() => timeLimit.HasTime();

    public void EndTiming() => timeLimit.End();

    /// <summary>False if the plug-in has rebuilt too many vertices: any more would freeze the game.</summary>
    public bool TryCountVertices(int vertices) => (_vertices += vertices) <= MaxVertices;

    /// <summary>False if the plug-in has painted so much in this frame that the graphics card would take too long.</summary>
    public bool TryCountOverdraw(float screens)
    {
        _overdraw = (Time.frameCount, screens + (_overdraw.Frame == Time.frameCount ? _overdraw.Screens : 0));
        return _overdraw.Screens <= MaxOverdraw;
    }

    /// <summary>Throws for texts whose layout would take too long.</summary>
    public void CountText(string text)
    {
        _textLength += text.Length;
        if (text.Length > MaxTextLength || _textLength > MaxTotalTextLength)
        {
            throw new InvalidOperationException("too much text");
        }
    }

    /// <summary>False if the plug-in logs too much: that would fill the disk.</summary>
    public bool TryCountLogText(int length)
    {
        if (_loggedLength > MaxTotalTextLength || length > MaxTotalTextLength)
        {
            return false;
        }
        _loggedLength += length;
        return true;
    }

    /// <summary>Throws when a tree would become too deep.</summary>
    public static void CheckDepth(Transform moved, Transform? parent)
    {
        var depth = GetHeight(moved);
        for (var at = parent; at is not null; at = at.parent)
        {
            depth++;
        }
        if (depth > MaxTreeDepth)
        {
            throw new InvalidOperationException("objects are nested too deeply");
        }
    }

    public T Run<T>(Func<T> action)
    {
        _eventDepth++;
        timeLimit.Begin();
        try
        {
            timeLimit.Check();
            return Object.scriptContext.RunAs(id, this, action);
        }
        finally
        {
            timeLimit.End();
            _eventDepth--;
        }
    }

    private static int GetHeight(Transform top)
    {
        var height = 0;
        foreach (var child in top.children)
        {
            height = Math.Max(height, GetHeight(child));
        }
        return height + 1;
    }
}
