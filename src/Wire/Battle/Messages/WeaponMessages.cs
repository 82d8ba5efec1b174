namespace Wire.Battle;

// The server decides who gets a weapon, and gives an id to each one that is added to the level. Its responses have another layout than the requests.
// Id stands for the fighter, ObjectId for the weapon, and Weapon for the weapon's kind.

/// <summary>The host spawns weapons. Their kinds are numbered from 1.</summary>
[Message(MsgTypeGameLogic.spawn_weapon)]
public readonly record struct SpawnWeaponRequest([LengthPrefix(2)] WeaponToSpawn[] Weapons);

public readonly record struct WeaponToSpawn(short Weapon, NetPosition Position);

[Message(MsgTypeGameLogic.spawn_weapon)]
public readonly record struct WeaponsSpawned([LengthPrefix(2)] SpawnedWeapon[] Weapons);

public readonly record struct SpawnedWeapon(int ObjectId, short Weapon, NetPosition Position);

[Message(MsgTypeGameLogic.pcik_up_weapon)]
public readonly record struct PickUpRequest(byte Id, int ObjectId);

[Message(MsgTypeGameLogic.pcik_up_weapon)]
public readonly record struct WeaponPickedUp(short Id, int ObjectId, int Weapon);

[Message(MsgTypeGameLogic.throw_weapon)]
public readonly record struct ThrowRequest(byte Id, short Weapon, NetPosition Position, NetDirection Direction);

[Message(MsgTypeGameLogic.throw_weapon)]
public readonly record struct WeaponThrown(short Id, int ObjectId, short Weapon, NetPosition Position, NetDirection Direction);

/// <summary>Why a fighter loses a weapon, and whether it stays in the level.</summary>
public enum DropWeaponType : byte
{
    BulletUseOut = 1,

    /// <summary>The weapon disappears for another reason.</summary>
    NotSpawn = 2,

    /// <summary>The weapon is dropped into the level.</summary>
    SpawnNew = 3,
}

[Message(MsgTypeGameLogic.drop_weapon)]
public readonly record struct DropRequest(DropWeaponType Kind, byte Id, NetPosition Position) : IMessageBody<DropRequest>
{
    public void Write(MsgStream to)
    {
        to.Write((byte)Kind).Write(Id);
        if (Kind == DropWeaponType.SpawnNew)
        {
            to.Write(Position);
        }
    }

    public static DropRequest Read(MsgStream from)
    {
        var request = new DropRequest((DropWeaponType)from.Byte, from.Byte, default);
        return request.Kind == DropWeaponType.SpawnNew ? request with { Position = from.NetPosition } : request;
    }
}

/// <param name="LyingWeapon">The weapon that lies in the level now; null if it is gone.</param>
[Message(MsgTypeGameLogic.drop_weapon)]
public readonly record struct WeaponDropped(short Id, SpawnedWeapon? LyingWeapon) : IMessageBody<WeaponDropped>
{
    public void Write(MsgStream to)
    {
        to.Write(Id).Write(LyingWeapon is not null);
        if (LyingWeapon is { } weapon)
        {
            to.Write(weapon.ObjectId).Write(weapon.Weapon).Write(weapon.Position);
        }
    }

    public static WeaponDropped Read(MsgStream from) => new(from.Short, from.Bool ? new SpawnedWeapon(from.Int, from.Short, from.NetPosition) : null);
}

/// <summary>For bots. The server relays it without checking the <see cref="WeaponRegistry"/>.</summary>
[Message(MsgType.GAME_AI_PICK_UP_WEAPON)]
public readonly record struct BotPickUp(byte Id, int Weapon, int ObjectId);

[Message(MsgType.GMAE_AI_THROW_WEAPON)]
public readonly record struct BotThrow(byte Id, int ObjectId, int Weapon, NetPosition Position, NetDirection Direction);
