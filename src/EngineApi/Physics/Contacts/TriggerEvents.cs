/*
 * Asks the physics queries in each step which colliders are inside the known triggers and reports
 * the changes to both sides. Collect has to run before Send, which compares the recorded pairs
 * with those of earlier steps.
 */
namespace EngineApi;

/// <summary>Finds the colliders inside triggers, and sends events to both sides.</summary>
internal sealed class TriggerEvents
{
    private readonly PhysicsModule _physics;
    private readonly List<Collider> _triggers = [];
    private readonly List<Collider> _inside = [];

    // Colliders inside a trigger are found in each step, even while they sleep, so no pairs have to be kept for them.
    private readonly ColliderPairs _pairs = new(keepsSleepingPairs: false);
    private readonly Action<ColliderPair, PairChange> _report;

    public TriggerEvents(PhysicsModule physics)
    {
        _physics = physics;
        _report = Report;
    }

    public void SetTrigger(Collider collider, bool isTrigger)
    {
        var isKnown = _triggers.Contains(collider);
        if (isTrigger && !isKnown)
        {
            _triggers.Add(collider);
        }
        else if (!isTrigger && isKnown)
        {
            // No event is sent here. The trigger's pairs are no longer recorded from its side, so
            // the Send after the next Collect reports their exit.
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
                // Two triggers that find each other still form one pair, because the pair's key
                // ignores the order of its arguments. Neither side gets the event twice.
                _pairs.RecordPair(trigger, other, out _);
            }
        }
    }

    public void Send() => _pairs.Report(_report);

    private static void Report(ColliderPair pair, PairChange change)
    {
        Report(pair.a, pair.b, change);
        Report(pair.b, pair.a, change);
    }

    private static void Report(Collider receiver, Collider other, PairChange change)
    {
        // The first side's behaviors may have disabled this collider a moment ago, so it is
        // checked just before its own turn.
        if (!receiver.isRegistered)
        {
            return;
        }
        switch (change)
        {
            case PairChange.Enter:
                ContactReceivers.Notify(receiver, ContactHooks.TriggerEnter, other, static (script, other) => script.OnTriggerEnter(other));
                break;
            case PairChange.Stay:
                ContactReceivers.Notify(receiver, ContactHooks.TriggerStay, other, static (script, other) => script.OnTriggerStay(other));
                break;
            case PairChange.Exit:
                ContactReceivers.Notify(receiver, ContactHooks.TriggerExit, other, static (script, other) => script.OnTriggerExit(other));
                break;
        }
    }
}
