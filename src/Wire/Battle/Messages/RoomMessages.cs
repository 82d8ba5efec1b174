namespace Wire.Battle;

// Messages between clients and the server about the room. LevelIndex is the index of the scene to be loaded. A custom map id stands for one revision of a
// player's map (MapIds), so that all clients load the same; 0 for a level of the game. The king is the player who has won the last level, and wears the
// crown in the next; 0 for nobody. The id of a player is the number of their seat.

/// <summary>The server ignores the bot mode, the seat, the season score, the player's level and the map pool.</summary>
/// <param name="BotMode">The kind of bots that scripts have requested.</param>
/// <param name="MapPool">Any number that scripts have set; sent only if it is above 0.</param>
[Message(CustomMsgType.join_room)]
public sealed record JoinRequest(
    string Room, long Uuid, int Token, byte Mode, byte BotMode, byte Id, int SeasonScore, short PlayerLevel, byte Color, short MapPool)
    : IMessageBody<JoinRequest>
{
    public void Write(MsgStream to)
    {
        to.Write(Room).Write(Uuid).Write(Token).Write(Mode).Write(BotMode).Write(Id).Write(SeasonScore).Write(PlayerLevel).Write(Color);
        if (MapPool > 0)
        {
            to.Write(MapPool);
        }
    }

    public static JoinRequest Read(MsgStream from) => new(from.String, from.Long, from.Int, from.Byte, from.Byte, from.Byte, from.Int, from.Short,
        from.Byte, from.IsAtEnd ? (short)0 : from.Short);
}

/// <summary>The server's response: the running level, or 0 for the lobby, the client's own seat, and the other players.</summary>
/// <param name="LevelNumber">See <see cref="LoadLevel"/>.</param>
[Message(CustomMsgType.join_room)]
public sealed record JoinReply(int LevelIndex, int KingId, long CustomMapId, int Id, [LengthPrefix(1)] Member[] Others, [OptionalField] int LevelNumber = 0);

/// <param name="HasFighter">The member's fighter has to be created at once.</param>
public readonly record struct Member(long Uuid, byte Id, bool HasFighter, byte Color);

[Message(CustomMsgType.new_player_enter)]
public readonly record struct PlayerEntered(int Id, long Uuid, byte Color);

[Message(CustomMsgType.player_leave)]
public readonly record struct PlayerLeft(int Id);

/// <param name="IsTooLate">The player can't join the room now. Otherwise there is no free seat, or the host has removed the player.</param>
[Message(CustomMsgType.enter_room_error)]
public readonly record struct EnterRoomError([OptionalField] bool IsTooLate = false);

[Message(CustomMsgType.you_are_host)]
public readonly record struct HostAssigned;

[Message(CustomMsgType.kick_you_host)]
public readonly record struct HostRevoked;

/// <param name="LastRoundTrip">In milliseconds. In the response to a test datagram, the number that the client has to repeat.</param>
[Message(CustomMsgType.ping)]
public readonly record struct Ping(int LastRoundTrip);

/// <summary>What a client needs to send datagrams to the server.</summary>
[Message(CustomMsgType.udp_info)]
public readonly record struct UdpInfo(int Session, int Token, int Port);

/// <summary>
/// Sent as a test datagram. The server responds with a number (<see cref="Ping"/>). The client then sends this message on its TCP connection, with the
/// number as the token.
/// </summary>
[Message(CustomMsgType.udp_info, Unreliable = true)]
public readonly record struct UdpHello(int Session, int Token);

/// <summary>A client requests another level. See <see cref="SpecialLevelIds"/>.</summary>
/// <param name="PreviousLevelNumber">
/// The level that the new one is to follow; 0 for the lobby. If another level has begun meanwhile, the server ignores the request.
/// </param>
[Message(CustomMsgType.load_scene_level)]
public readonly record struct LoadLevelRequest(
    int LevelIndex, int KingId, long CustomMapId, [OptionalField] int PreviousLevelNumber = SpecialLevelIds.UnspecifiedLevelNumber);

/// <summary>Special values in place of a level, in requests to the server.</summary>
public static class SpecialLevelIds
{
    /// <summary>The level after a boss level. The server ignores the request, since a boss level is the last one.</summary>
    public const int AfterBoss = 10;
    public const int Next = 30;

    /// <summary>The host can't load this level, so everybody gets another one.</summary>
    public const int ReplaceBroken = 31;

    /// <summary>In place of a LevelNumber: the running level. Assumed when a client sends none.</summary>
    public const int UnspecifiedLevelNumber = -1;
}

/// <param name="NextCustomMapId">The player-made map that comes next, to be downloaded in advance.</param>
/// <param name="LevelNumber">Counts from 1 in each match, so that a request can name the level that it ends.</param>
[Message(CustomMsgType.load_scene_level)]
public readonly record struct LoadLevel(int LevelIndex, int KingId, long CustomMapId, long NextCustomMapId, [OptionalField] int LevelNumber = 0);

/// <summary>The client has loaded a level. If another one has begun meanwhile, the server ignores this.</summary>
/// <param name="LevelNumber">See <see cref="LoadLevel"/>.</param>
[Message(CustomMsgType.game_state_load_done)]
public readonly record struct LevelLoaded([OptionalField] int LevelNumber = SpecialLevelIds.UnspecifiedLevelNumber);

/// <summary>The level is about to begin. Clients that are still loading it get this later.</summary>
[Message(CustomMsgType.game_state_load_done)]
public readonly record struct BeginCountDown(int LevelIndex, long CustomMapId, int KingId);

/// <param name="IsAlreadyRunning">The others have begun without this client. What it has missed is sent next.</param>
[Message(CustomMsgType.game_state_game)]
public readonly record struct BeginLevel(int LevelIndex, long CustomMapId, int KingId, [OptionalField] bool IsAlreadyRunning = false);

/// <summary>The whole match is over, not only a level.</summary>
[Message(CustomMsgType.game_round_over)]
public readonly record struct MatchOver;

/// <summary>A client reports that the whole match is decided.</summary>
[Message(CustomMsgType.game_round_over_force)]
public readonly record struct MatchOverRequest;

/// <summary>The number of the current level in the match, and how many levels the match has.</summary>
[Message(CustomMsgType.game_round_count)]
public readonly record struct LevelCount(int Current, int Total);

[Message(CustomMsgType.game_sync_time)]
public readonly record struct MatchTime(int ElapsedSeconds, int LimitSeconds);

/// <param name="Kind">1 if one of the players becomes the boss, 2 for a machine.</param>
[Message(CustomMsgType.game_boss_info)]
public readonly record struct BossLevel(short Kind);

/// <summary>The client has created its player's fighter, or taken it back from a bot.</summary>
[Message(CustomMsgType.game_self_has_create)]
public readonly record struct FighterCreated;

/// <summary>The client's window was minimized, and it requests the current state.</summary>
[Message(CustomMsgType.game_sync_background)]
public readonly record struct MatchStateRequest;

/// <param name="State"><see cref="Running"/> while a level is being played, otherwise 1.</param>
[Message(CustomMsgType.game_sync_background)]
public readonly record struct MatchStateReply(int LevelIndex, long CustomMapId, short State, [OptionalField] int LevelNumber = 0)
{
    public const short Running = 5;
}

/// <param name="IsReceiverAwaited">The others wait for this client.</param>
[Message(CustomMsgType.game_load_map_waiting)]
public readonly record struct WaitingForLoad(bool IsReceiverAwaited);

[Message(CustomMsgType.game_preloading_map)]
public readonly record struct PreloadRequest;

[Message(CustomMsgType.game_preloading_map)]
public readonly record struct PreloadMaps([LengthPrefix(1)] long[] CustomMapIds);

/// <summary>The host's snapshot of the match, which replaces the earlier ones. Only clients read its records; the server just relays them.</summary>
[Message(MsgType.GAME_STATISTICS_SYNC, SubjectIdLength = 0)]
public readonly record struct HostSnapshot(byte[] Records)
{
    /// <summary>A snapshot with the longest possible data about its players takes half of that.</summary>
    public const int MaxLength = 1000;
}

[Message(MsgType.GAME_PLAYER_OVER_REWARD)]
public readonly record struct PlayerReward(long Uuid, int Coin, int Exp, int ExpMulti, int Score, int ScoreGain, float CoinExtra);

/// <summary>What a player gets for the match: pass points, coins from the box, and season score.</summary>
[Message(MsgType.GAME_PLAYER_OVER_PASS_REWARD)]
public readonly record struct PlayerPassReward(long Uuid, int PassScore, int BoxCoin, int Multi, int Score, int ScoreGain);
