namespace Wire.Battle;

/// <summary>The position and rotation of an object in the level.</summary>
public readonly record struct Pose(short Id, NetPosition Position, [Hundredths] NetDirection Up);

/// <summary>The poses of the level's objects on the host, ten times a second.</summary>
[Message(MsgType.UPDATE_TRANSFORM)]
public readonly record struct Poses(Pose[] Items) : IMessageBody<Poses>
{
    /// <summary>More go into the next message.</summary>
    public const int MaxPerMessage = 41;

    /// <summary>Readers accept longer messages than this version sends.</summary>
    private const int MaxReadCount = 59;

    public void Write(MsgStream to)
    {
        foreach (ref readonly var pose in Items.AsSpan())
        {
            Add(to, pose);
        }
    }

    /// <summary>For writing a message pose by pose, without a list.</summary>
    public static void Add(MsgStream to, in Pose pose) => to.Write(pose.Id).Write(pose.Position).WriteShortNetDirection(pose.Up);

    /// <summary>Reads the next pose, so that readers need no list either; false at the end.</summary>
    public static bool TryReadNext(MsgStream from, out Pose pose)
    {
        pose = default;
        if (from.IsAtEnd || from.Short is not (> 0 and var id))
        {
            return false;
        }
        pose = new Pose(id, from.NetPosition, from.ShortNetDirection);
        return !from.IsBroken;
    }

    public static Poses Read(MsgStream from)
    {
        List<Pose> poses = [];
        while (poses.Count < MaxReadCount && TryReadNext(from, out var pose))
        {
            poses.Add(pose);
        }
        return new Poses([.. poses]);
    }
}

/// <summary>The pose of a single object. It is only read: hosts send <see cref="Poses"/>.</summary>
[Message(MsgType.GAME_MAP_TRANSFORM)]
public readonly record struct MapObjectPose(int Id, NetPosition Position, NetDirection Up);

[Message(MsgType.GAME_MAP_CUSTOM_CMD, CountsLessForRateLimit = true)]
public readonly record struct MapObjectCommand(int Id, long Command);

[Message(MsgType.GAME_MAP_TAKE_DAMAGE)]
public readonly record struct MapObjectTakeDamage(int Id, int DamageType, long AttackerUuid, int NewHp);

/// <summary>A part breaks out of a wall.</summary>
/// <param name="NetworkForce">Always true; unused.</param>
[Message(MsgType.GAME_DESTROY_PIECE, CountsLessForRateLimit = true)]
public readonly record struct BreakWallPiece(int SpawnId, NetForce Force, float Multiplier, bool NetworkForce = true);

[Message(MsgType.GAME_SPAWN_OBJECT, CountsLessForRateLimit = true)]
public readonly record struct SpawnObject(int Id, int AssetId, NetPosition Position, NetDirection Direction);

/// <summary>Objects added to the level since it began, if <see cref="HostSnapshot"/> has no room for them. Only clients read the content.</summary>
[Message(MsgType.GAME_ADDITIONAL_SPAWNS)]
public readonly record struct AdditionalSpawns(byte[] Records);

/// <param name="Stage">1 for a warning, then 2 for a swirl, and finally 0 for the hole.</param>
[Message(MsgType.GAME_SPAWN_BLACKHOLE)]
public readonly record struct SpawnBlackHole(NetPosition Position, int Stage);

[Message(MsgType.GAME_SNAKE_SPAWN)]
public readonly record struct SpawnSnake(int Id, int Kind, NetPosition Position, NetDirection Direction, long OwnerUuid, int OwnerSeat);

/// <param name="Target">The seat of the fighter whom the snake hunts; 0 for none.</param>
/// <param name="Head">The position of the snake's head on the host.</param>
[Message(MsgType.GAME_SNAKE_NEW_TARGET, SubjectIdLength = sizeof(int))]
public readonly record struct SnakeTarget(int Id, int Target, [OptionalField] NetPosition Head = default);

/// <summary>The maximum hit points of the machine that all players fight together.</summary>
[Message(MsgType.GAME_BOSS3_MAXHEALTH, SubjectIdLength = 0)]
public readonly record struct BossMaxHealth(int Max);
