namespace EngineApi;

/// <summary>Finds the colliders inside triggers, and sends events to both sides.</summary>
internal sealed class TriggerEvents
{
    private readonly PhysicsModule _physics;
    private readonly List<Collider> _triggers = [];
    private readonly List<Collider> _inside = [];
    private readonly ColliderPairs _pairs = new(false);
    private readonly Action<ColliderPair, PairChange> _tell;

    public TriggerEvents(PhysicsModule physics)
    {
        _physics = physics;
        _tell = Tell;
    }

    public void Watch(Collider collider, bool watch)
    {
        var isWatched = _triggers.Contains(collider);
        if (watch && !isWatched)
        {
            _triggers.Add(collider);
        }
        else if (!watch && isWatched)
        {
            _triggers.Remove(collider);
        }
    }

    public void Collect()
    {
        _pairs.BeginStep();
        foreach (var trigger in _triggers)
        {
            _physics.queries.FindInside(trigger, _inside);
            foreach (var other in _inside)
            {
                _pairs.Touch(trigger, other, out _);
            }
        }
    }

    public void Send() => _pairs.Report(_tell);

    private static void Tell(ColliderPair pair, PairChange change)
    {
        Tell(pair.a, pair.b, change);
        Tell(pair.b, pair.a, change);
    }

    private static void Tell(Collider told, Collider other, PairChange change)
    {
        if (!told.isLive)
        {
            return;
        }
        switch (change)
        {
            case PairChange.Enter:
                ContactReceivers.Tell(told, ContactHooks.TriggerEnter, other, static (script, other) => script.OnTriggerEnter(other));
                break;
            case PairChange.Stay:
                ContactReceivers.Tell(told, ContactHooks.TriggerStay, other, static (script, other) => script.OnTriggerStay(other));
                break;
            case PairChange.Exit:
                ContactReceivers.Tell(told, ContactHooks.TriggerExit, other, static (script, other) => script.OnTriggerExit(other));
                break;
        }
    }
}
