/*
 * Sorts behaviors into groups by the execution order of their type, each with one list per hook,
 * and enters a behavior only in the lists of hooks that its type overrides. Update is called twice
 * in a frame, once for the groups before the physics steps and once for the others. Before a group
 * runs, waiting behaviors get their Start.
 */
using System.Collections.Concurrent;

namespace EngineApi;

/// <summary>Calls the frame hooks of all enabled behaviors, first those with a lower execution order.</summary>
internal sealed class FrameHookRunner
{
    private static readonly ConcurrentDictionary<Type, FrameHook[]> s_hooks = new();

    private readonly SortedList<int, Group> _groups = [];
    private readonly List<ScriptBehaviour> _unstarted = [];
    private int _nextToStart;
    /// <summary>
    /// Replaced, not changed, when a group is added, so a loop over the old array goes on
    /// undisturbed and the new group waits for the next pass.
    /// </summary>
    private Group[] _inOrder = [];

    public void Add(ScriptBehaviour script)
    {
        if (!script.hasStarted)
        {
            _unstarted.Add(script);
        }
        foreach (var hook in GetHooks(script))
        {
            GetOrCreateGroup(script).GetList(hook).Add(script);
        }
    }

    public void Remove(ScriptBehaviour script)
    {
        foreach (var hook in GetHooks(script))
        {
            GetOrCreateGroup(script).GetList(hook).Remove(script);
        }
    }

    /// <summary>Calls Start of every new behavior, including those that are created meanwhile.</summary>
    public void StartNewBehaviours()
    {
        while (_nextToStart < _unstarted.Count)
        {
            var script = _unstarted[_nextToStart++];
            // A behavior that was removed and added again before its Start is queued twice; the
            // second entry is skipped here. One that is disabled by now is dropped and needs
            // another Add.
            if (!script.hasStarted && script.isActiveAndEnabled)
            {
                script.hasStarted = true;
                script.RunStart();
            }
        }
        _unstarted.Clear();
        _nextToStart = 0;
    }

    /// <param name="areStepsDone">False for the behaviors that come before the physics steps of the frame.</param>
    public void Update(bool areStepsDone)
    {
        foreach (var group in _inOrder)
        {
            if (group.RunsAfterSteps == areStepsDone)
            {
                StartNewBehaviours();
                group.GetList(FrameHook.Update).Run();
            }
        }
    }

    public void LateUpdate() => Run(FrameHook.LateUpdate);

    public void FixedUpdate() => Run(FrameHook.FixedUpdate);

    private void Run(FrameHook hook)
    {
        foreach (var group in _inOrder)
        {
            StartNewBehaviours();
            group.GetList(hook).Run();
        }
    }

    private Group GetOrCreateGroup(ScriptBehaviour script)
    {
        var order = ExecutionOrderAttribute.Get(script.GetType());
        if (!_groups.TryGetValue(order, out var group))
        {
            // Order -20 gives false and runs before the steps, -19 gives true.
            _groups.Add(order, group = new Group(order > ExecutionOrderAttribute.BeforeSteps));
            _inOrder = [.. _groups.Values];
        }
        return group;
    }

    private static FrameHook[] GetHooks(ScriptBehaviour script) =>
        s_hooks.GetOrAdd(script.GetType(), static type => [.. Enum.GetValues<FrameHook>().Where(hook => Overrides(type, hook.ToString()))]);

    private static bool Overrides(Type type, string hook)
    {
        const System.Reflection.BindingFlags Flags = System.Reflection.BindingFlags.Instance
            | System.Reflection.BindingFlags.Public | System.Reflection.BindingFlags.NonPublic;
        // Finds the most derived parameterless method, so an override inherited from an
        // intermediate class counts too. Each FrameHook name must match a method of
        // ScriptBehaviour, or the lookup gives null.
        return type.GetMethod(hook, Flags, Type.EmptyTypes)!.DeclaringType != typeof(ScriptBehaviour);
    }

    private sealed class Group(bool runsAfterSteps)
    {
        /// <summary>
        /// Indexed by the value of FrameHook, so the order here must match the enum.
        /// </summary>
        private readonly FrameHookList[] _lists =
        [
            new(FrameHook.Update, static script => script.Update()),
            new(FrameHook.LateUpdate, static script => script.LateUpdate()),
            new(FrameHook.FixedUpdate, static script => script.FixedUpdate()),
        ];

        public bool RunsAfterSteps => runsAfterSteps;

        public FrameHookList GetList(FrameHook hook) => _lists[(int)hook];
    }
}
