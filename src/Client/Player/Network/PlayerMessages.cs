using Client.Data;
using Client.Multiplayer;
using Client.Presentation;
using Client.Sdk;
using Wire.Battle;

namespace Client.Player;

/// <summary>Handles the messages of other clients about fighters.</summary>
internal static class PlayerMessages
{
    public static void Register(MessageRouter<MultiPlayerMgr> on)
    {
        on.On<RemotePlayerStatus>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncNewPlayerStstus(m.Status));
        on.On<BotStatus>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncNewPlayerStstus(m.Status));
        on.On<PlayerAttack>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncPlayerAttack());
        on.On<PlayerShot>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncPlayerAttackShoot(m.Position.Value, m.Direction.Value));
        on.On<PlayerTakeDamage>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncPlayerTakeDamage(m.Attacker, m.NewHp, m.Damage));
        on.On<PlayerAddForce>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncPlayerAddForce(m.BodyIndex, m.Force.Value, m.Mode));
        on.On<ShieldRaised>(static (room, m) => FindFighter(room, m.Id)?.playerDefence.SyncStartBlock());
        on.On<ShieldExpired>(static (room, m) => FindFighter(room, m.Id)?.playerDefence.SyncBlockTimeOut());
        on.On<ShieldTakeDamage>(static (room, m) => FindFighter(room, m.Id)?.playerDefence.SyncTakeDamageNet(m.NewHp));
        on.On<VoiceMessage>(static (room, m) =>
        {
            // Teams don't hear each other's voice messages.
            if (Settings.ins is { _chat_enable: true }
                && (!MatchSetup.CurrentMode.HasTeams || FindFighter(room, m.Id) is { } sender && PlayerRootScript.self?.IsSameTeam(sender) == true))
            {
                VoiceMgr.StartDownload(m.FileId);
            }
        });
        on.On<PhysicsFailed>(static (room, m) =>
        {
            // Sent by the server when the status of this client's own fighter was invalid.
            if (m.Uuid == StaticData.luuid && FindFighter(room, m.Id) is { IsLocal: true })
            {
                GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_GameMgrMulti);
                Debug.LogError(" I am IsErrorPhysicsCharacter ");
            }
        });

        on.On<WeaponsSpawned>(static (room, m) =>
        {
            foreach (var weapon in m.Weapons)
            {
                room.SyncSpawnWeapon(weapon.ObjectId, weapon.Weapon, weapon.Position.Value);
            }
        });
        on.On<WeaponPickedUp>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncPlayerWeaponPickUp(m.Weapon, m.ObjectId));
        on.On<BotPickUp>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncPlayerWeaponPickUp(m.Weapon, m.ObjectId));
        on.On<WeaponThrown>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncThrowWeapon(m.ObjectId, m.Weapon, m.Position.Value, m.Direction.Value));
        on.On<BotThrow>(static (room, m) => room.GetSyncPlayer(m.Id)?.SyncThrowWeapon(m.ObjectId, m.Weapon, m.Position.Value, m.Direction.Value));
        on.On<WeaponDropped>(static (room, m) =>
        {
            if (m.LyingWeapon is { } weapon)
            {
                room.GetSyncPlayer(m.Id)?.SyncDropWeapon(weapon.ObjectId, weapon.Weapon, weapon.Position.Value);
            }
            else
            {
                room.GetSyncPlayer(m.Id)?.SyncDropWeapon();
            }
        });
    }

    private static PlayerRootScript? FindFighter(MultiPlayerMgr room, int id)
    {
        var player = room.GetSyncPlayer(id);
        if (player == null)
        {
            Debug.LogWarning(" can not find player id=" + id);
        }
        return player?.GetComponent<PlayerRootScript>();
    }
}
