/*
 * Sets the surface values of the library's contacts while a step runs, then turns the solved
 * contacts into collision events. Within the step, the world's callbacks run Prepare once, which
 * fills in friction and bounce or switches a contact off. After the step, Collect must run before
 * Send: it groups contacts by collider pair and stores their points in one shared list, where each
 * pair owns a continuous range. Send then lets the pair tracker decide between enter, stay and
 * exit, and each change is reported to both colliders through a single reused collision object.
 */
using System.Runtime.InteropServices;
using Jitter2.Dynamics;

namespace EngineApi;

/// <summary>Sets friction and bounce of contacts before they are solved, and reports them to the game after the step.</summary>
internal sealed class ContactEvents
{
    /// <summary>
    /// The low four bits of UsageMask mark the points that touch now, and the four above them those
    /// that were solved during the step.
    /// </summary>
    private const uint PointsMask = 0xF;
    private const int SolvedShift = 4;

    private readonly PhysicsModule _physics;
    private readonly ColliderPairs _pairs = new(keepsSleepingPairs: true);
    private readonly List<ContactPoint> _points = [];
    private readonly Collision _collision = new();
    private readonly Action<ColliderPair, PairChange> _report;
    private bool _isPrepared;

    public ContactEvents(PhysicsModule physics)
    {
        _physics = physics;
        _report = Report;
        // Clearing the flag at the start of the step makes the first substep prepare the contacts;
        // the later substeps return early.
        physics.world.PreStep += _ => _isPrepared = false;
        physics.world.PreSubStep += _ => Prepare();
    }

    /// <summary>Collects all contacts of the step, including those that have already ended in it.</summary>
    public void Collect()
    {
        _pairs.BeginStep();
        _points.Clear();
        foreach (ref var contact in _physics.world.RawData.ActiveContacts)
        {
            // With a mask of 0x31, points 0 and 1 were solved but only 0 still touches, so only 0
            // is reported. With 0x30 nothing touches any more, and both are reported as a contact
            // that ended within the step.
            var solvedPoints = contact.UsageMask >> SolvedShift & PointsMask;
            var touchingPoints = contact.UsageMask & PointsMask;
            if (solvedPoints == 0
                || _physics.FindCollider(contact.Key.Key1) is not { } first || _physics.FindCollider(contact.Key.Key2) is not { } second
                || touchingPoints == 0 && IsNearMiss(ref contact, solvedPoints, first, second))
            {
                continue;
            }
            var pair = _pairs.RecordPair(first, second, out var isFirstInStep);
            // The pair object lives on from earlier steps, so its first contact in a step has to
            // discard the old range and velocity. A collider without a body counts as standing
            // still.
            if (isFirstInStep)
            {
                pair.relativeVelocity = (pair.b.body?.velocityBeforeCollisions ?? default) - (pair.a.body?.velocityBeforeCollisions ?? default);
                pair.isTouching = false;
                pair.firstPointIndex = _points.Count;
                pair.pointCount = 0;
            }
            else if (pair.firstPointIndex + pair.pointCount != _points.Count)
            {
                MoveToEnd(pair);
            }
            pair.isTouching |= touchingPoints != 0;
            // While some points still touch, the others aren't reported any more.
            var reported = touchingPoints != 0 ? touchingPoints : solvedPoints;
            AddPoint(pair, first, ref contact, ref contact.Contact0, reported & 1);
            AddPoint(pair, first, ref contact, ref contact.Contact1, reported & 2);
            AddPoint(pair, first, ref contact, ref contact.Contact2, reported & 4);
            AddPoint(pair, first, ref contact, ref contact.Contact3, reported & 8);
        }
    }

    public void Send() => _pairs.Report(_report);

    private void Prepare()
    {
        if (_isPrepared)
        {
            return;
        }
        _isPrepared = true;
        foreach (ref var contact in _physics.world.RawData.ActiveContacts)
        {
            if (_physics.FindCollider(contact.Key.Key1) is not { } a || _physics.FindCollider(contact.Key.Key2) is not { } b
                || !CollisionRules.CanCollide(a, b))
            {
                // One of the colliders is gone, or the two aren't allowed to collide any more.
                contact.UsageMask = 0;
                continue;
            }
            // Runs again in each step, so a changed material also affects contacts that already
            // exist.
            contact.Friction = PhysicMaterial.CombineFriction(a.surface, b.surface);
            var bounciness = PhysicMaterial.CombineBounciness(a.surface, b.surface);
            if (bounciness > 0)
            {
                ApplyBounce(ref contact, ref contact.Contact0, bounciness);
                ApplyBounce(ref contact, ref contact.Contact1, bounciness);
                ApplyBounce(ref contact, ref contact.Contact2, bounciness);
                ApplyBounce(ref contact, ref contact.Contact3, bounciness);
            }
        }
    }

    private static void ApplyBounce(ref ContactData contact, ref ContactData.Contact point, float bounciness)
    {
        // Only a new point gets a bounce; one that persists from an earlier step would otherwise
        // be pushed away again and again.
        if ((point.Flag & ContactData.Contact.Flags.NewContact) == 0)
        {
            return;
        }
        ref var a = ref contact.Body1.Data;
        ref var b = ref contact.Body2.Data;
        // The velocity of each body at the contact point, including the part from its spin. The
        // normal points toward the second body, so a negative value along it means that the two
        // approach.
        var relativeVelocity = b.Velocity + b.AngularVelocity % point.RelativePosition2 - (a.Velocity + a.AngularVelocity % point.RelativePosition1);
        var normalVelocity = relativeVelocity * point.Normal;
        // Slow contacts don't bounce, or objects would never stop trembling.
        if (normalVelocity < -1)
        {
            // An approach at -4 with bounciness 0.5 gives a separating speed of 2.
            point.Bias = -bounciness * normalVelocity;
        }
    }

    /// <summary>With continuous collision, bodies get contacts ahead of time; some of these never happen.</summary>
    private static bool IsNearMiss(ref ContactData contact, uint solvedPoints, Collider first, Collider second) =>
        (first.body is { continuousCollision: true } || second.body is { continuousCollision: true })
        && !((solvedPoints & 1) != 0 && contact.Contact0.Impulse > 0 || (solvedPoints & 2) != 0 && contact.Contact1.Impulse > 0
            || (solvedPoints & 4) != 0 && contact.Contact2.Impulse > 0 || (solvedPoints & 8) != 0 && contact.Contact3.Impulse > 0);

    private void AddPoint(ColliderPair pair, Collider first, ref ContactData contact, ref ContactData.Contact point, uint reportedBit)
    {
        if (reportedBit == 0)
        {
            return;
        }
        var onFirst = contact.Body1.Data.Position + point.RelativePosition1;
        var onSecond = contact.Body2.Data.Position + point.RelativePosition2;
        // The library's normal points toward the second body.
        var normal = point.Normal.ToEngine();
        // Pairs are ordered by collider id, the library's contacts are not, so a may be either
        // body. The normal is turned where needed to point from b to a. Separation changes sign
        // because the first surface lies beyond the second along the normal when they overlap:
        // 0.02 too far gives -0.02.
        _points.Add(new ContactPoint
        {
            point = ((onFirst + onSecond) * 0.5f).ToEngine(),
            normal = ReferenceEquals(pair.a, first) ? -normal : normal,
            separation = -((onFirst - onSecond) * point.Normal),
            thisCollider = pair.a,
            otherCollider = pair.b,
        });
        pair.pointCount++;
    }

    // Colliders with several shapes have several contacts, perhaps with those of other pairs in between.
    private void MoveToEnd(ColliderPair pair)
    {
        // If this pair has points 0 and 1 and another has 2, the two are copied to 3 and 4 and the
        // range starts at 3. The old entries stay in the list unused, because removing them would
        // shift the ranges of other pairs.
        var start = _points.Count;
        for (var i = 0; i < pair.pointCount; i++)
        {
            _points.Add(_points[pair.firstPointIndex + i]);
        }
        pair.firstPointIndex = start;
    }

    private void Report(ColliderPair pair, PairChange change)
    {
        Report(pair, pair.a, pair.b, reversed: false, change);
        Report(pair, pair.b, pair.a, reversed: true, change);
    }

    private void Report(ColliderPair pair, Collider receiver, Collider other, bool reversed, PairChange change)
    {
        // Checked for each side separately, since a collider may be gone at its exit, or be
        // disabled by a behavior that got the event just before.
        if (!receiver.isRegistered)
        {
            return;
        }
        _collision.collider = other;
        _collision.relativeVelocity = reversed ? -pair.relativeVelocity : pair.relativeVelocity;
        _collision.isTouching = change != PairChange.Exit && pair.isTouching;
        // On exit the range is left over from an earlier step and no longer matches the list, so
        // no points are passed.
        _collision.Fill(change == PairChange.Exit ? [] : CollectionsMarshal.AsSpan(_points).Slice(pair.firstPointIndex, pair.pointCount), reversed);
        switch (change)
        {
            case PairChange.Enter:
                ContactReceivers.Notify(receiver, ContactHooks.CollisionEnter, _collision, static (script, collision) => script.OnCollisionEnter(collision));
                break;
            case PairChange.Stay:
                ContactReceivers.Notify(receiver, ContactHooks.CollisionStay, _collision, static (script, collision) => script.OnCollisionStay(collision));
                break;
            case PairChange.Exit:
                ContactReceivers.Notify(receiver, ContactHooks.CollisionExit, _collision, static (script, collision) => script.OnCollisionExit(collision));
                break;
        }
    }
}
