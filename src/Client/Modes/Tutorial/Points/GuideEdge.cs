using Client.Player;

namespace Client.Modes;

/// <summary>A possible end of the tutorial's area, where fighters are pushed back. At most one on each side is active at a time.</summary>
public sealed class GuideEdge : GuidePoint<GuideEdge>
{
    /// <summary>Seconds between two pushes.</summary>
    private const float PushInterval = 1;

    /// <summary>Seconds for which a push disables the jump button.</summary>
    private const float JumpCooldown = 0.5f;

    /// <summary>How far outside the view <see cref="FitEdgePosToMainCamera"/> puts it.</summary>
    private const float OffscreenMargin = 3;

    private static GuideEdge? s_left;
    private static GuideEdge? s_right;

    public int edgeId;
    public GuideEdgeType edgeType;

    /// <summary>The speed that a push gives to a fighter's torso.</summary>
    public float edgeForce = 300;

    private double _collisionTime = double.NegativeInfinity;

    public enum GuideEdgeType
    {
        Left = 0,
        Right = 1,
    }

    public static GuideEdge? leftEdge => s_left.Alive();

    public static GuideEdge? rightEdge => s_right.Alive();

    protected override int Id => edgeId;

    protected override string Kind => "guide edges";

    /// <summary>Left is the larger z.</summary>
    private int Side => edgeType == GuideEdgeType.Left ? 1 : -1;

    public static GuideEdge? GetEdge(int nEdgeId) => Find(nEdgeId);

    public static void SetEdgeEnable(int edgeId, bool isEnabled)
    {
        if (GetEdge(edgeId) is not { } edge)
        {
            return;
        }
        ref var active = ref edge.edgeType == GuideEdgeType.Left ? ref s_left : ref s_right;
        if (isEnabled && active != null)
        {
            active.gameObject.SetActive(false);
        }
        edge.gameObject.SetActive(isEnabled);
        if (isEnabled)
        {
            active = edge;
        }
        else if (active == edge)
        {
            active = null;
        }
    }

    public static void FitEdgePosToMainCamera(int edgeId)
    {
        if (GetEdge(edgeId) is { } edge && Camera.main is { } camera)
        {
            var position = edge.transform.position;
            position.z = camera.transform.position.z + edge.Side * (camera.orthographicSize * camera.aspect + OffscreenMargin);
            edge.transform.position = position;
        }
    }

    protected override void Awake()
    {
        base.Awake();
        gameObject.SetActive(false);
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (Time.time - _collisionTime < PushInterval)
        {
            return;
        }
        _collisionTime = Time.time;
        if (collision.transform.root.GetComponent<PlayerRootScript>() is not { } fighter)
        {
            return;
        }
        fighter.rigTorso.AddForce(Vector3.back * (Side * edgeForce), ForceMode.VelocityChange);
        if (PlayerRootScript.IsSelf(fighter))
        {
            MobileInput.ins?.GuideModeDisableJump(JumpCooldown);
        }
    }
}
