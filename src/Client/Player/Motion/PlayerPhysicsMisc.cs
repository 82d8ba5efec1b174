/*
 * Ties the parts that move a character to its life cycle. Awake finds the sibling components,
 * creates the entity, links the parts to both and tells them they are created; Start and OnDestroy
 * pass on the later stages. Parts reach one another through the owner set here.
 */
using CharacterLoop;
using PhysicsMisc;

namespace Client.Player;

/// <summary>Registers a character with the systems that update all characters, and owns the parts that move it.</summary>
public sealed class PlayerPhysicsMisc : ScriptBehaviour
{
    public PlayerPhysicialAnimator animator = new();
    public PlayerStep step = new();
    public Standup stand = new();
    public Movetivation move = new();

    [NotCloned]
    public Posture posture = new();

    [NotCloned]
    public PlayerInfo info = null!;

    [NotCloned]
    public PlayerRootScript controller = null!;

    [NotCloned]
    public Entity? entity;

    /// <summary>
    /// Null until Start has run.
    /// </summary>
    internal LimbRescue? limbRescue { get; private set; }

    /// <summary>
    /// Each read builds a new array from the fields; its order is the order in which parts are
    /// called.
    /// </summary>
    private PhysicsBase[] Parts => [animator, step, stand, move, posture];

    protected override void Awake()
    {
        info = GetComponent<PlayerInfo>()!;
        controller = GetComponent<PlayerRootScript>()!;
        entity = EntityMgr.ins.CreateEntity();
        entity.misc = this;
        entity.controller = controller;
        foreach (var part in Parts)
        {
            part.misc = this;
            part.controller = controller;
        }
        // Needs a loop of its own: with this, all parts are linked before the first OnPartCreated
        // runs, and the animator's already searches through misc.
        foreach (var part in Parts)
        {
            SafeInvoker.Call(part.OnPartCreated);
        }
    }

    protected override void Start()
    {
        limbRescue = new LimbRescue(controller.hipRig, controller.allRigidbodies);
        foreach (var part in Parts)
        {
            SafeInvoker.Call(part.OnPartStarted);
        }
    }

    protected override void OnDestroy()
    {
        entity!.IsDirty = true;
        entity = null;
        foreach (var part in Parts)
        {
            SafeInvoker.Call(part.OnPartDestroyed);
        }
    }
}
