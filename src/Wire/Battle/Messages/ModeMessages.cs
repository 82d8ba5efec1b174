namespace Wire.Battle;

/// <summary>Seconds since the race began.</summary>
[Message(MsgType.GAME_PARKOUR_SYNC_STATUS, SubjectBytes = 0)]
public readonly record struct RaceTime(float Seconds);

[Message(MsgType.GAME_PARKOUR_REACH_FINAL_POINT)]
public readonly record struct RaceFinished(byte Id, float Time);

[Message(MsgType.GAME_PARKOUR_PROCESS_RESULT)]
public readonly record struct RaceResult;

[Message(MsgType.GAME_PARKOUR_ROUND, SubjectBytes = 0)]
public readonly record struct RaceRound(int Round, [Count(4)] RaceScore[] Scores);

public readonly record struct RaceScore(long Uuid, int Total);

/// <param name="Time">By the server's clock, in seconds.</param>
[Message(MsgType.GAME_BLACKHOLE_KILL_SOMEONE)]
public readonly record struct BlackHoleKill(long Uuid, int Time);

[Message(MsgType.GAME_PLAYER_RELIVE)]
public readonly record struct PlayerRevived(long Uuid, int Place);

[Message(MsgType.GAME_TEAM_PLAYER_RELIVE)]
public readonly record struct TeamMateRevived(long Sphere);

/// <summary>The soul of a dead teammate, which that player steers.</summary>
[Message(MsgType.GAME_TEAM_GENSPHERE)]
public readonly record struct SphereBorn(
    int Id, short Team, long Uuid, Place Born, Place Target, float Angle, float MinX, float MaxX, float MinY, float MaxY);

public readonly record struct SpherePose(int Id, Place Position, [Short] Way Up);

/// <param name="Count">The number of all souls; only those that have moved follow.</param>
[Message(MsgType.GAME_TEAM_UP_TRANSFORM)]
public readonly record struct SpherePoses(short Count, SpherePose[] Moved);

[Message(MsgType.GAME_TEAM_DELETE_SPHERE)]
public readonly record struct SphereGone(int Id);

/// <summary>Unlike elsewhere, x is sent, too.</summary>
[Message(MsgType.GAME_TEAM_SYNC_STICK)]
public readonly record struct SphereStick(int Id, Place At) : IMessageBody<SphereStick>
{
    public void Write(MsgStream to) => to.Write(Id).Write(At.Value.X).Write(At);

    public static SphereStick Read(MsgStream from)
    {
        var (id, x, at) = (from.Int, from.Amount, from.Place);
        return new SphereStick(id, at.Value with { X = x });
    }
}
