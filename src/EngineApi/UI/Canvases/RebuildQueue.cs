namespace EngineApi.UI;

/// <summary>The elements that wait to be rebuilt, each only once.</summary>
internal sealed class RebuildQueue(CanvasUpdate first, CanvasUpdate last, Action<ICanvasElement> finish)
{
    // Elements that a rebuild adds are rebuilt in the same frame, too, unless two keep adding each other.
    private const int MaxRounds = 8;

    private readonly HashSet<ICanvasElement> _queued = [];
    private readonly List<ICanvasElement> _running = [];

    public bool hasQueued => _queued.Count > 0;

    public bool Add(ICanvasElement element) => _queued.Add(element);

    public void Run()
    {
        for (var round = 0; round < MaxRounds && _queued.Count > 0; round++)
        {
            _running.AddRange(_queued);
            _queued.Clear();
            _running.Sort(static (a, b) => GetDepth(a).CompareTo(GetDepth(b)));
            RebuildAll();
            foreach (var element in _running)
            {
                finish(element);
            }
            _running.Clear();
        }
    }

    private void RebuildAll()
    {
        // Plug-ins pay for their elements with their own time. When they have none left, their elements are skipped.
        using var scriptTimeCharge = new ScriptTimeCharge();
        for (var stage = first; stage <= last; stage++)
        {
            foreach (var element in _running)
            {
                if (!element.IsDestroyed()
                    && scriptTimeCharge.TryChargeTo(element.transform is { } transform ? ScriptSandbox.FindCreatingPluginOnObject(transform.gameObject) : null))
                {
                    SafeInvoker.Call(static (element, stage) => element.Rebuild(stage), element, stage, element as Object);
                }
            }
        }
    }

    private static int GetDepth(ICanvasElement element)
    {
        var depth = 0;
        for (var at = element.IsDestroyed() ? null : element.transform; at is not null; at = at.parent)
        {
            depth++;
        }
        return depth;
    }
}
