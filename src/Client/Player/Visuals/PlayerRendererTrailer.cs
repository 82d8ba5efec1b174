using Client.Presentation;

namespace Client.Player;

/// <summary>Leaves fading after-images of a character behind, and moves it forward in a dash.</summary>
public sealed class PlayerRendererTrailer : ScriptBehaviour
{
    private const float PictureSeconds = 0.5f;
    private const float HalfWidth = 0.5f;

    private TagPlayerAim? _tagPlayerAim;

    /// <summary>How far a dash goes.</summary>
    public float distanceMutliplier = 2;

    public void Trail(PlayerRootScript fighter, bool lineVisible)
    {
        if (lineVisible)
        {
            LeaveRenderer(fighter.gameObject);
        }
        if (_tagPlayerAim == null)
        {
            return;
        }
        var way = _tagPlayerAim.transform.forward;
        way *= FreeWay(fighter.rigTorso.position, way);
        foreach (var body in fighter.GetComponentsInChildren<Rigidbody>())
        {
            body.MovePosition(body.position + way);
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
        var picture = new GameObject("AfterImage").transform;
        foreach (var limb in limbs.GetComponentsInChildren<HoseRenderer>())
        {
            Freeze(Instantiate(limb, picture));
        }
        if (head.Ball.Alive() is { } ball)
        {
            Instantiate(ball, ball.transform.position, ball.transform.rotation, picture).SetActive(true);
        }
        picture.gameObject.AddComponent<FadeAway>().seconds = PictureSeconds;
        picture.gameObject.AddComponent<DestroyWhenSceneChanged>();
    }

    protected override void Start() => _tagPlayerAim = transform.root.GetComponentInChildren<TagPlayerAim>(true);

    // A dash stops at walls and at opponents, which it would pass otherwise.
    private float FreeWay(Vector3 from, Vector3 way) =>
        Physics.Raycast(from, way, out var hit, distanceMutliplier + HalfWidth, ~(1 << transform.root.gameObject.layer), QueryTriggerInteraction.Ignore)
            ? Math.Max(0, hit.distance - HalfWidth)
            : distanceMutliplier;

    // The copied limb still follows the joints of the living body.
    private static void Freeze(HoseRenderer limb)
    {
        limb.enabled = true;
        foreach (var joint in limb.joints)
        {
            if (joint.at.Alive() is { } living)
            {
                var place = new GameObject("Joint").transform;
                place.SetPositionAndRotation(living.position, living.rotation);
                place.SetParent(limb.transform);
                joint.at = place;
            }
        }
    }
}
