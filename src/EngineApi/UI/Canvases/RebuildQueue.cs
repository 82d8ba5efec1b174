namespace EngineApi.UI;

/// <summary>The elements that wait for an update, each only once.</summary>
internal sealed class RebuildQueue(CanvasUpdate first, CanvasUpdate last, Action<ICanvasElement> finish)
{
    // Elements that a rebuild marks are rebuilt in the same frame, unless two keep marking each other.
    private const int MostRounds = 8;

    private readonly HashSet<ICanvasElement> _waiting = [];
    private readonly List<ICanvasElement> _running = [];

    public bool isWaiting => _waiting.Count > 0;

    public bool Add(ICanvasElement element) => _waiting.Add(element);

    public void Run()
    {
        for (var round = 0; round < MostRounds && _waiting.Count > 0; round++)
        {
            _running.AddRange(_waiting);
            _waiting.Clear();
            _running.Sort(static (a, b) => Depth(a).CompareTo(Depth(b)));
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
        using var scriptTimeCharge = new ScriptTimeCharge();
        for (var stage = first; stage <= last; stage++)
        {
            foreach (var element in _running)
            {
                if (!element.IsDestroyed() && scriptTimeCharge.TryCharge(element.transform is { } place ? ScriptSandbox.CreatorOn(place.gameObject) : null))
                {
                    Guard.Call(static (element, stage) => element.Rebuild(stage), element, stage, element as Object);
                }
            }
        }
    }

    private static int Depth(ICanvasElement element)
    {
        var depth = 0;
        for (var at = element.IsDestroyed() ? null : element.transform; at is not null; at = at.parent)
        {
            depth++;
        }
        return depth;
    }
}
