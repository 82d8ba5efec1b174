using Jitter2;
using Jitter2.Collision.Shapes;
using JBody = Jitter2.Dynamics.RigidBody;

namespace EngineApi;

/// <summary>
/// Runs the physics in steps, and synchronizes it with the scene objects: takes over the game's movements before steps and queries, and moves the
/// objects after the step.
/// </summary>
public sealed class PhysicsModule : EngineModule
{
    /// <summary>Short substeps keep joints together much better than more iterations in each.</summary>
    private const int Substeps = 8;

    private readonly List<Collider> _colliders = [];
    private readonly List<Rigidbody> _bodies = [];
    private readonly Dictionary<ulong, Collider> _byShape = [];
    private readonly ContactEvents _contacts;
    private int _lastWatchedChanges;

    public PhysicsModule()
    {
        var rules = new CollisionRules();
        world = new World
        {
            SubstepCount = Substeps,
            SolverIterations = (4, 1),
            // More iterations check all fast bodies again when one of them hits something, but don't keep more limbs out of thin floors.
            CcdIterations = 1,
            SolveMode = SolveMode.Deterministic,
            BroadPhaseFilter = rules,
            NarrowPhaseFilter = rules,
        };
        world.DynamicTree.Filter = CollisionRules.ShouldTrackPair;
        queries = new PhysicsQueries(this);
        _contacts = new ContactEvents(this);
        triggers = new TriggerEvents(this);
        TemplateValues.Register(text => LayerMask.Parse(text));
        world.PostSubStep += _ => EndSubstep();
        Physics.Begin(this);
    }

    internal World world { get; }

    internal PhysicsQueries queries { get; }

    internal TriggerEvents triggers { get; }

    internal List<Collider> changedColliders { get; } = [];

    internal List<Rigidbody> changedBodies { get; } = [];

    /// <summary>Joints to be built in the next step, or later if they have to wait for a body.</summary>
    internal List<Joint> changedJoints { get; } = [];

    protected internal override void FixedStep()
    {
        var dt = Time.fixedDeltaTime;
        Sync();
        BuildJoints();
        foreach (var body in _bodies)
        {
            body.BeginStep(dt, Physics.gravity, Substeps);
        }
        world.Step(dt, false);
        foreach (var body in _bodies)
        {
            body.EndStep();
        }
        _lastWatchedChanges = Transform.watchedChanges;
        _contacts.Collect();
        triggers.Collect();
        _contacts.Send();
        triggers.Send();
    }

    protected internal override void BeforeDraw()
    {
        foreach (var body in _bodies)
        {
            body.EndFrame();
        }
    }

    public override void Dispose()
    {
        Physics.End(this);
        world.Dispose();
    }

    /// <summary>Takes over everything that the game has moved, enabled, disabled or reshaped since the last time.</summary>
    internal void Sync()
    {
        ApplyChanges();
        if (_lastWatchedChanges == Transform.watchedChanges)
        {
            return;
        }
        foreach (var body in _bodies)
        {
            body.FollowTransform();
        }
        foreach (var collider in _colliders)
        {
            collider.FollowTransform();
        }
        _lastWatchedChanges = Transform.watchedChanges;
        ApplyChanges();
    }

    internal JBody CreateStaticBody()
    {
        var body = world.CreateRigidBody();
        body.MotionType = Jitter2.Dynamics.MotionType.Static;
        return body;
    }

    internal void Register(RigidBodyShape shape, Collider collider) => _byShape.Add(shape.ShapeId, collider);

    internal void Unregister(RigidBodyShape shape) => _byShape.Remove(shape.ShapeId);

    internal Collider? FindCollider(ulong shapeId) => _byShape.GetValueOrDefault(shapeId);

    internal void Add(Collider collider)
    {
        _colliders.Add(collider);
        triggers.SetTrigger(collider, collider.isTrigger);
    }

    internal void Remove(Collider collider)
    {
        _colliders.Remove(collider);
        triggers.SetTrigger(collider, false);
    }

    internal void Add(Rigidbody body) => _bodies.Add(body);

    internal void Remove(Rigidbody body) => _bodies.Remove(body);

    /// <summary>Lets the other bodies, such as those of its parents, update their objects before this one.</summary>
    internal void MoveToEnd(Rigidbody body)
    {
        _bodies.Remove(body);
        _bodies.Add(body);
    }

    private void EndSubstep()
    {
        foreach (var body in _bodies)
        {
            body.UndoInvalidMovement();
        }
    }

    private void ApplyChanges()
    {
        // Colliders first: they mark the bodies that have to be rebuilt.
        for (var i = 0; i < changedColliders.Count; i++)
        {
            changedColliders[i].ApplyChange();
        }
        changedColliders.Clear();
        for (var i = 0; i < changedBodies.Count; i++)
        {
            changedBodies[i].ApplyChange();
        }
        changedBodies.Clear();
    }

    private void BuildJoints()
    {
        var waiting = 0;
        for (var i = 0; i < changedJoints.Count; i++)
        {
            if (!changedJoints[i].TryBuild())
            {
                changedJoints[waiting++] = changedJoints[i];
            }
        }
        changedJoints.RemoveRange(waiting, changedJoints.Count - waiting);
    }
}
