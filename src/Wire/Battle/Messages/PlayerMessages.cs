namespace Wire.Battle;

/// <summary>
/// A fighter's position and actions, some forty times a second. Servers reject a status with more fields, so new data needs a message of its own.
/// </summary>
/// <param name="StickY">How far the player steers up (1) or down (-1), by keys or the on-screen stick. Always 1 for bots.</param>
/// <param name="Move">The fighter's movements since the last status, as bits.</param>
public readonly record struct PlayerStatus(
    NetPosition Position, float StickY, byte Move, NetDirection Aim, AttackState Attack, NetPosition ShotPosition, NetDirection ShotDirection)
    : IMessageBody<PlayerStatus>
{
    private bool HasShot => Attack is AttackState.ShotStarted or AttackState.Shot;

    public void Write(MsgStream to)
    {
        to.Write(Position).WriteShortFloat(StickY).Write(Move).WriteShortNetDirection(Aim).Write((byte)Attack);
        if (HasShot)
        {
            to.Write(ShotPosition).WriteShortNetDirection(ShotDirection);
        }
    }

    public static PlayerStatus Read(MsgStream from)
    {
        var status = new PlayerStatus(from.NetPosition, from.ShortFloat, from.Byte, from.ShortNetDirection, (AttackState)from.Byte, default, default);
        return status.HasShot ? status with { ShotPosition = from.NetPosition, ShotDirection = from.ShortNetDirection } : status;
    }
}

/// <summary>An attack, and whether it began since the last status.</summary>
public enum AttackState : byte
{
    /// <summary>An attack began, but there is neither a punch nor a shot to report.</summary>
    Started = 1,
    None = 2,
    PunchStarted = 3,
    Punch = 4,
    ShotStarted = 5,
    Shot = 6,
}

/// <summary>The client's own fighter, sent to the server.</summary>
[Message(CustomMsgType.player_status, Unreliable = true)]
public readonly record struct LocalPlayerStatus(PlayerStatus Status);

/// <summary>Another player's fighter; the server has inserted their seat.</summary>
[Message(CustomMsgType.player_status, Unreliable = true)]
public readonly record struct RemotePlayerStatus(byte Id, PlayerStatus Status);

/// <summary>A bot, sent by the host.</summary>
[Message(MsgType.GAME_AI_PLAYER_STATUS, Unreliable = true)]
public readonly record struct BotStatus(byte Id, PlayerStatus Status);

/// <summary>A punch. It is only read: clients report punches in their status. Position and direction are unused.</summary>
[Message(MsgType.PLAYER_ATTACK)]
public readonly record struct PlayerAttack(int Id, NetPosition Position, NetDirection Direction);

/// <summary>A shot. Like <see cref="PlayerAttack"/>, it is only read.</summary>
[Message(MsgType.PLAYER_ATTACK_SHOOT)]
public readonly record struct PlayerShot(int Id, NetPosition Position, NetDirection Direction);

/// <summary>A fighter's hit points, as decided by the host; in a race also by the fighter's own client.</summary>
[Message(MsgType.PLAYER_TAKE_DAMAGE)]
public readonly record struct PlayerTakeDamage(int Id, int Attacker, int NewHp, int Damage);

/// <param name="BodyIndex">The number of the pushed body in the fighter.</param>
[Message(MsgType.PLAYER_ADD_FORCE)]
public readonly record struct PlayerAddForce(int Id, int BodyIndex, NetForce Force, byte Mode);

/// <summary>There is one boss at a time, so each message replaces the earlier ones, whatever its id.</summary>
[Message(MsgType.PLAYER_CHANGE_TO_BOSS, SubjectIdLength = 0)]
public readonly record struct PlayerBecameBoss(int Id);

/// <summary>A fighter got more hit points than usual, since another one has become the boss.</summary>
[Message(MsgType.PLAYER_CHANGE_TO_BOSS_NORMAL, SubjectIdLength = sizeof(int))]
public readonly record struct PlayerBecameBossOpponent(int Id);

/// <summary>The maximum hit points of the player who has become the boss.</summary>
[Message(MsgType.GAME_3V1BOSS_MAXHEALTH, SubjectIdLength = 0)]
public readonly record struct PlayerBossMaxHealth(float MaxHp);

/// <summary>Tells the server that this client's player has become the boss, or isn't it any more.</summary>
[Message(MsgTypeGameLogic.set_boss_status)]
public readonly record struct BossStatus(bool IsBoss);

[Message(MsgType.GAME_PLAYER_START_BLOCK)]
public readonly record struct ShieldRaised(byte Id);

[Message(MsgType.GAME_PLAYER_BLOCK_TIMEOUT)]
public readonly record struct ShieldExpired(byte Id);

[Message(MsgType.GAME_PLAYER_BLOCK_TAKE_DAMAGE)]
public readonly record struct ShieldTakeDamage(byte Id, byte NewHp);

/// <summary>The physics of this player's fighter have become invalid on the player's own client.</summary>
[Message(MsgType.GAME_PHYSICE_BAD)]
public readonly record struct PhysicsFailed(byte Id, long Uuid);

/// <param name="Face">The number of the emote, as text.</param>
[Message(MsgType.GAME_PLAYER_USE_FACIAL, SubjectIdLength = sizeof(long))]
public readonly record struct PlayerEmote(long Uuid, PlainText Face);

[Message(MsgType.GAME_VOICE_MESSAGE)]
public readonly record struct VoiceMessage(int Id, string FileId);

/// <summary>A player's name, portrait (<paramref name="Head"/>) and outfit. Every client sends its player's profile to each new player.</summary>
/// <param name="BattleName">A second name, for scripts. The game itself shows <paramref name="Name"/>.</param>
/// <param name="Skins3d">The ids of the worn items, for headgear and scripts.</param>
/// <param name="AreSkins3dTemporary">Whether the player wears these items only for a time.</param>
[Message(MsgType.GAME_PLAYER_INFO)]
public sealed record PlayerProfile(
    long Uuid, byte Id, int Head, PlainText Name, PlainText BattleName, byte Sex, int Level, PlainText Achievement, short VisibleLimbs,
    [LengthPrefix(1)] WornSkin[] Skins, int SeasonScore, byte Color, bool AreSkins3dTemporary, [LengthPrefix(1)] int[] Skins3d);

/// <param name="Slot">1 to 20.</param>
public readonly record struct WornSkin(int Slot, string Skin);
