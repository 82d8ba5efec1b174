namespace Client.Player;

/// <content>What the fighter stands on, and how long ago they jumped, landed and so on.</content>
public sealed partial class PlayerInfo
{
    /// <summary>Seconds without ground for which the fighter still counts as standing: in a walk, feet touch the ground only a third of the time.</summary>
    private const float GroundGraceSeconds = 0.12f;

    private const float GroundCheckDelayAfterJump = 0.2f;

    [NotCloned]
    public PlayerTerrainCollisionDetector[] terrainDetector = [];

    /// <summary>The head, from which the distance to the ground is measured.</summary>
    [NotCloned]
    public Transform playerTransformForTheTop = null!;

    /// <summary>The last point of the ground that the fighter touched.</summary>
    [NotCloned]
    public Vector3 landPosition;

    /// <summary>True while the fighter touches the ground, except just after a jump.</summary>
    [NotCloned]
    public bool areOnTheTerrained;

    /// <summary>The distance from the head to <see cref="landPosition"/>.</summary>
    [NotCloned]
    public float disFromTerrainFactor;

    /// <summary>The direction away from the wall that was touched last. A jump that isn't off a wall resets it to zero.</summary>
    [NotCloned]
    public Vector3 verticalTerrainDirNormal;

    /// <summary>1 after a command to move, 0 while the fighter stands still.</summary>
    [NotCloned]
    public int stepStatus;

    /// <summary>True while the left leg is behind and the right one in front.</summary>
    [NotCloned]
    public bool isLeft;

    /// <summary>Seconds since the fighter appeared or was revived, plus 2; below 0 while dead.</summary>
    [NotCloned]
    public float timeForPlayerDropFromSky = 2;

    /// <summary>Seconds since the fighter last touched the ground or hit another fighter; after a jump at least 1.</summary>
    [NotCloned]
    public float timeForPlayerTouchTerrained;

    /// <summary>True if the fighter was held above the ground and is falling to it, which doesn't count as a jump.</summary>
    [NotCloned]
    public bool isDroppingIn;

    /// <summary>Seconds since the last jump.</summary>
    [NotCloned]
    public float timeIntervalForLastJump;

    /// <summary>Seconds for which the fighter has touched the ground without a break.</summary>
    [NotCloned]
    public float timeForPlayerStanded;

    /// <summary>Seconds since the fighter last touched a wall; after a jump at least 1.</summary>
    [NotCloned]
    public float timeVertialTerrain = 1;

    public GroundContact ground { get; } = new();

    /// <summary>Separates the fighter from others when they lie on each other.</summary>
    internal PileSeparator pileSeparator { get; } = new();

    /// <summary>True if the fighter is on the ground or just between two steps, or has just hit another fighter.</summary>
    public bool isOnGround => areOnTheTerrained || timeForPlayerTouchTerrained < GroundGraceSeconds;

    /// <summary>Raised when the fighter lands after a jump or some time in the air, with the point of the ground.</summary>
    public event Action<Vector3>? Landed;

    public void SetJumping()
    {
        isDroppingIn = false;
        timeVertialTerrain = 1;
        timeForPlayerTouchTerrained = 1;
        timeIntervalForLastJump = 0;
        areOnTheTerrained = false;
    }

    internal void TouchWall(Vector3 normal)
    {
        // Jumps off a wall stay in the plane of the level.
        normal.x = 0;
        verticalTerrainDirNormal = normal.normalized;
        timeVertialTerrain = 0;
    }

    internal void UpdateGround(float dt)
    {
        if (isNotAlive)
        {
            timeForPlayerDropFromSky = -10;
        }
        ground.Refresh(playerTransformForTheTop.position, terrainDetector);
        disFromTerrainFactor = ground.distance;
        landPosition = ground.point;
        areOnTheTerrained = ground.isTouching && timeIntervalForLastJump > GroundCheckDelayAfterJump;
        if (areOnTheTerrained)
        {
            if (timeForPlayerTouchTerrained > 0.395f)
            {
                SafeInvoker.CallAll(Landed, landPosition);
            }
            timeForPlayerStanded += dt;
            timeForPlayerTouchTerrained = 0;
            isDroppingIn = false;
        }
        else
        {
            timeForPlayerTouchTerrained += dt;
            timeForPlayerStanded = 0;
            if (!isOnGround)
            {
                ground.OnLeftGround();
            }
        }
    }

    private void AddGroundDetectors()
    {
        foreach (var body in GetComponentsInChildren<Rigidbody>(true))
        {
            body.gameObject.AddComponent<PlayerTerrainCollisionDetector>();
        }
        terrainDetector = GetComponentsInChildren<PlayerTerrainCollisionDetector>(true);
        playerTransformForTheTop = GetComponentInChildren<TagPlayerHead>(true)!.transform;
    }
}
