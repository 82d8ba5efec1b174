namespace Wire.Battle;

/// <summary>Seconds since the round began. With a subject id of length 0, a new message replaces all earlier ones of its type that still wait.</summary>
[Message(MsgType.GAME_PARKOUR_SYNC_STATUS, SubjectIdLength = 0)]
public readonly record struct RaceTime(float Seconds);

[Message(MsgType.GAME_PARKOUR_REACH_FINAL_POINT)]
public readonly record struct RunnerFinished(byte Id, float Time);

[Message(MsgType.GAME_PARKOUR_PROCESS_RESULT)]
public readonly record struct RaceEnded;

[Message(MsgType.GAME_PARKOUR_ROUND, SubjectIdLength = 0)]
public readonly record struct RaceRound(int Round, [LengthPrefix(4)] RaceScore[] Scores);

public readonly record struct RaceScore(long Uuid, int Total);

/// <param name="Time">By the server's clock, in seconds.</param>
[Message(MsgType.GAME_BLACKHOLE_KILL_SOMEONE)]
public readonly record struct BlackHoleKill(long VictimUuid, int Time);

[Message(MsgType.GAME_PLAYER_RELIVE)]
public readonly record struct PlayerRevived(long Uuid, int SpawnPoint);

/// <summary>A living teammate has touched a soul, which brings its player back to life.</summary>
[Message(MsgType.GAME_TEAM_PLAYER_RELIVE)]
public readonly record struct SoulFetched(long Id);

/// <summary>The soul of a dead fighter. Its player steers it; for bots the host does.</summary>
[Message(MsgType.GAME_TEAM_GENSPHERE)]
public readonly record struct SoulSpawned(
    int Id, short Team, long Uuid, NetPosition Position, NetPosition Target, float Angle, float MinZ, float MaxZ, float MinY, float MaxY);

public readonly record struct SoulPose(int Id, NetPosition Position, [Hundredths] NetDirection Up);

/// <param name="Count">The number of all souls; there may be fewer poses.</param>
[Message(MsgType.GAME_TEAM_UP_TRANSFORM)]
public readonly record struct SoulPoses(short Count, SoulPose[] Poses);

[Message(MsgType.GAME_TEAM_DELETE_SPHERE)]
public readonly record struct SoulRemoved(int Id);

/// <summary>The position to which a soul glides. Unlike other vectors, it is sent with its x.</summary>
[Message(MsgType.GAME_TEAM_SYNC_STICK)]
public readonly record struct SoulTarget(int Id, NetPosition Position) : IMessageBody<SoulTarget>
{
    public void Write(MsgStream to) => to.Write(Id).Write(Position.Value.X).Write(Position);

    public static SoulTarget Read(MsgStream from)
    {
        var (id, x, position) = (from.Int, from.LimitedFloat, from.NetPosition);
        return new SoulTarget(id, position.Value with { X = x });
    }
}
