/*
 * Sorts enabled behaviours into groups by execution order, each with one list per frame hook, and
 * runs those lists group by group. Add queues a behaviour for its Start and enters it only for the
 * hooks its type overrides; Remove takes it out again. Update, LateUpdate and FixedUpdate call
 * StartNew before each group, so behaviours enabled by an earlier group get their Start before
 * later hooks run.
 */
using System.Collections.Concurrent;

namespace EngineApi;

/// <summary>Calls the frame hooks of all enabled behaviours, first those with a lower execution order.</summary>
internal sealed class Callbacks
{
    [Flags]
    private enum Hooks
    {
        None = 0,
        Update = 1,
        LateUpdate = 2,
        FixedUpdate = 4,
    }

    /// <summary>
    /// Filled once per type, so the reflection in FindHooks isn't repeated for each behaviour.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Hooks> s_hooks = new();

    private readonly SortedList<int, Group> _groups = [];
    private readonly List<ScriptBehaviour> _unstarted = [];
    /// <summary>
    /// A field and not a local, so that a StartNew called from within a Start goes on behind the
    /// entry being started.
    /// </summary>
    private int _nextToStart;
    /// <summary>
    /// The groups by ascending order. A new group replaces the array instead of changing it, so a
    /// loop already under way finishes on the old one and meets the new group in the next pass.
    /// </summary>
    private Group[] _inOrder = [];

    public void Add(ScriptBehaviour script)
    {
        if (!script.hasStarted)
        {
            _unstarted.Add(script);
        }
        var hooks = s_hooks.GetOrAdd(script.GetType(), FindHooks);
        if (hooks == Hooks.None)
        {
            return;
        }
        var group = GroupOf(script);
        if (hooks.HasFlag(Hooks.Update))
        {
            script.slots.update = 1 + group.Updates.Add(script);
        }
        if (hooks.HasFlag(Hooks.LateUpdate))
        {
            script.slots.lateUpdate = 1 + group.LateUpdates.Add(script);
        }
        if (hooks.HasFlag(Hooks.FixedUpdate))
        {
            script.slots.fixedUpdate = 1 + group.FixedUpdates.Add(script);
        }
    }

    public void Remove(ScriptBehaviour script)
    {
        // A copy that keeps the positions while the script's own slots are reset. The queue for
        // Start is left alone, because StartNew skips whatever isn't enabled by then.
        var slots = script.slots;
        script.slots = default;
        if (slots.update + slots.lateUpdate + slots.fixedUpdate == 0)
        {
            return;
        }
        var group = GroupOf(script);
        if (slots.update > 0)
        {
            group.Updates.Remove(slots.update - 1);
        }
        if (slots.lateUpdate > 0)
        {
            group.LateUpdates.Remove(slots.lateUpdate - 1);
        }
        if (slots.fixedUpdate > 0)
        {
            group.FixedUpdates.Remove(slots.fixedUpdate - 1);
        }
    }

    /// <summary>Gives every new behaviour its Start, also those that come up meanwhile.</summary>
    public void StartNew()
    {
        while (_nextToStart < _unstarted.Count)
        {
            // Read by index because a Start may append to the queue, which would break a foreach.
            var script = _unstarted[_nextToStart++];
            // A behaviour disabled and enabled again before its Start is queued twice; hasStarted
            // makes the second entry do nothing.
            if (!script.hasStarted && script.isActiveAndEnabled)
            {
                script.hasStarted = true;
                script.RunStart();
            }
        }
        _unstarted.Clear();
        _nextToStart = 0;
    }

    /// <param name="areStepsDone">False for those who come before the physics steps of the frame.</param>
    public void Update(bool areStepsDone)
    {
        foreach (var group in _inOrder)
        {
            // Each call runs only one side: false takes the orders up to and including
            // BeforeSteps, true the orders above it.
            if (group.WaitsForSteps == areStepsDone)
            {
                StartNew();
                group.Updates.Run();
            }
        }
    }

    public void LateUpdate()
    {
        foreach (var group in _inOrder)
        {
            StartNew();
            group.LateUpdates.Run();
        }
    }

    public void FixedUpdate()
    {
        foreach (var group in _inOrder)
        {
            StartNew();
            group.FixedUpdates.Run();
        }
    }

    private Group GroupOf(ScriptBehaviour script)
    {
        var order = ExecutionOrder.Of(script.GetType());
        if (!_groups.TryGetValue(order, out var group))
        {
            _groups.Add(order, group = new Group(order > ExecutionOrder.BeforeSteps));
            _inOrder = [.. _groups.Values];
        }
        return group;
    }

    private static Hooks FindHooks(Type type) =>
        (Overrides(type, nameof(ScriptBehaviour.Update)) ? Hooks.Update : 0)
        | (Overrides(type, nameof(ScriptBehaviour.LateUpdate)) ? Hooks.LateUpdate : 0)
        | (Overrides(type, nameof(ScriptBehaviour.FixedUpdate)) ? Hooks.FixedUpdate : 0);

    /// <summary>
    /// Looks up the parameterless method as the type sees it and checks which class declares it. An
    /// override inherited from a class in between counts too: if A overrides Update and B derives
    /// from A, the declaring type for B is A, not ScriptBehaviour.
    /// </summary>
    private static bool Overrides(Type type, string hook)
    {
        const System.Reflection.BindingFlags Flags = System.Reflection.BindingFlags.Instance
            | System.Reflection.BindingFlags.Public | System.Reflection.BindingFlags.NonPublic;
        return type.GetMethod(hook, Flags, Type.EmptyTypes)!.DeclaringType != typeof(ScriptBehaviour);
    }

    private sealed class Group(bool waitsForSteps)
    {
        public bool WaitsForSteps => waitsForSteps;

        public CallbackList Updates { get; } = new(static script => script.Update()) { Moved = static (script, place) => script.slots.update = place + 1 };
        public CallbackList LateUpdates { get; } = new(static script => script.LateUpdate())
        { Moved = static (script, place) => script.slots.lateUpdate = place + 1 };
        public CallbackList FixedUpdates { get; } = new(static script => script.FixedUpdate())
        { Moved = static (script, place) => script.slots.fixedUpdate = place + 1 };
    }
}
