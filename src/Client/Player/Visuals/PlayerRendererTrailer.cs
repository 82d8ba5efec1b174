using Client.Presentation;

namespace Client.Player;

/// <summary>Moves a fighter forward in a dash, and leaves fading after-images behind.</summary>
public sealed class PlayerRendererTrailer : ScriptBehaviour
{
    private const float AfterimageSeconds = 0.5f;
    private const float HalfWidth = 0.5f;

    private TagPlayerAim? _aim;

    /// <summary>How far a dash goes.</summary>
    public float distanceMutliplier = 2;

    /// <summary>Moves the fighter forward in a dash.</summary>
    /// <param name="leavesAfterimage">Whether an after-image stays behind.</param>
    public void Trail(PlayerRootScript fighter, bool leavesAfterimage)
    {
        if (leavesAfterimage)
        {
            LeaveRenderer(fighter.gameObject);
        }
        if (_aim == null)
        {
            return;
        }
        var direction = _aim.transform.forward;
        var offset = direction * GetFreeDistance(fighter.rigTorso.position, direction);
        foreach (var body in fighter.GetComponentsInChildren<Rigidbody>())
        {
            body.MovePosition(body.position + offset);
        }
    }

    /// <summary>Leaves an after-image of the character that owns the object: the head and all limbs, also those that clothes hide.</summary>
    public void LeaveRenderer(GameObject obj)
    {
        var root = obj.transform.root;
        var limbs = root.GetComponentInChildren<TagPlayerRenderers>(true);
        var head = root.GetComponentInChildren<PlayerHeadVisual>(true);
        if (limbs == null || head == null)
        {
            return;
        }
        var afterimage = new GameObject("AfterImage").transform;
        foreach (var limb in limbs.GetComponentsInChildren<HoseRenderer>())
        {
            FreezeLimb(Instantiate(limb, afterimage));
        }
        if (head.Ball.Alive() is { } ball)
        {
            Instantiate(ball, ball.transform.position, ball.transform.rotation, afterimage).SetActive(true);
        }
        afterimage.gameObject.AddComponent<FadeAway>().seconds = AfterimageSeconds;
        afterimage.gameObject.AddComponent<DestroyWhenSceneChanged>();
    }

    protected override void Start() => _aim = transform.root.GetComponentInChildren<TagPlayerAim>(true);

    // A dash stops at walls and opponents instead of going through them.
    private float GetFreeDistance(Vector3 from, Vector3 direction) =>
        Physics.Raycast(from, direction, out var hit, distanceMutliplier + HalfWidth, ~(1 << transform.root.gameObject.layer), QueryTriggerInteraction.Ignore)
            ? Math.Max(0, hit.distance - HalfWidth)
            : distanceMutliplier;

    // The copied limb still follows the living body's joints, so it gets joints of its own.
    private static void FreezeLimb(HoseRenderer limb)
    {
        limb.enabled = true;
        foreach (var point in limb.controlPoints)
        {
            if (point.at.Alive() is { } living)
            {
                var frozenJoint = new GameObject("Joint").transform;
                frozenJoint.SetPositionAndRotation(living.position, living.rotation);
                frozenJoint.SetParent(limb.transform);
                point.at = frozenJoint;
            }
        }
    }
}
