namespace Wire.Battle;

// Rooms that a player has made for friends: the host chooses the rules, and everybody may bring maps. A Uuid is the number of a player's account.
// With SubjectIdLength = 0, clients skip a message if a newer one of its type waits. Everybody sees an open room in the list, and can join without asking.

/// <summary>
/// The chosen rules of fights, for the server. Four kinds of maps can be played: official ones, those that players have published, the host's own,
/// and those of the others in the room. The match ends after <see cref="EndLimit"/> minutes (condition 1) or levels (condition 2).
/// </summary>
[Message(CustomMsgType.game_join_or_create_room_setting_normal)]
public readonly record struct NormalRules(bool OfficialMaps, bool PublishedMaps, bool HostMaps, bool OthersMaps, int EndCondition, int EndLimit);

/// <summary>The host has chosen a race.</summary>
[Message(CustomMsgType.game_join_or_create_room_setting_parkour)]
public readonly record struct RaceRules;

/// <summary>Adds the player's own maps to those from which the room chooses.</summary>
[Message(CustomMsgType.game_join_or_create_push_map)]
public readonly record struct OfferMaps(long[] CustomMapIds)
{
    /// <summary>How many maps of one player a room accepts.</summary>
    public const int MaxMapsPerPlayer = 50;
}

/// <summary>Only asks the other players to download these maps in advance: <see cref="OfferMaps"/> adds them to the room.</summary>
[Message(MsgType.GAME_JOIN_OR_CREATE_ROOM_PUSH_MAP)]
public readonly record struct PreloadOfferedMaps(long[] CustomMapIds);

/// <summary>The chosen rules of fights, for the other players. <see cref="KingScore"/> is the number of points for winning a level.</summary>
[Message(MsgType.GAME_JOIN_OR_CREATE_ROOM_SETTING_DONE_NORMAL, SubjectIdLength = 0)]
public readonly record struct NormalRulesChanged(
    bool OfficialMaps, bool PublishedMaps, bool HostMaps, bool OthersMaps, byte EndCondition, byte EndLimit, byte KillScore, byte KingScore, bool IsOpen);

/// <summary>
/// The chosen rules of a race, for the other players. Times are in seconds. After a death, players go on from their checkpoint (<see cref="ReviveType"/>
/// 1) or from the start (2).
/// </summary>
[Message(MsgType.GAME_JOIN_OR_CREATE_ROOM_SETTING_DONE_PARKOUR, SubjectIdLength = 0)]
public readonly record struct RaceRulesChanged(int MaxRoundTime, byte ReviveType, byte ReviveTime, bool IsOpen, byte Rounds);

[Message(MsgType.GAME_JOIN_OR_CREATE_ROOM_START_LOADING)]
public readonly record struct StartCustomMatch;

/// <summary>
/// Sent by a new host, who chooses the rules from now on. It only announces this: <see cref="HostAssigned"/> makes a player the host.
/// <see cref="BattleName"/> is a second name, for scripts.
/// </summary>
[Message(MsgType.GAME_JOIN_OR_CREATE_ROOM_CHANGE_HOST, SubjectIdLength = 0)]
public readonly record struct HostChanged(long Uuid, PlainText Name, PlainText BattleName);

[Message(MsgType.GAME_JOIN_OR_CREATE_ROOM_KICK_PLAYER)]
public readonly record struct KickPlayer(long Uuid);
