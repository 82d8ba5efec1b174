using Client.Data;
using Client.Multiplayer;
using Client.Presentation;
using Client.Sdk;
using Wire.Battle;

namespace Client.Player;

/// <summary>Handles received messages about fighters and their weapons.</summary>
internal static class PlayerMessages
{
    public static void Register(MessageRouter<MultiPlayerMgr> on)
    {
        on.On<RemotePlayerStatus>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncNewPlayerStstus(m.Status));
        on.On<BotStatus>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncNewPlayerStstus(m.Status));
        on.On<PlayerAttack>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerAttack());
        on.On<PlayerShot>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerAttackShoot(m.Position.Value, m.Direction.Value));
        on.On<PlayerTakeDamage>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerTakeDamage(m.Attacker, m.NewHp, m.Damage));
        on.On<PlayerAddForce>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerAddForce(m.BodyIndex, m.Force.Value, m.Mode));
        on.On<ShieldRaised>(static (manager, m) => FindFighter(manager, m.Id)?.playerDefence.SyncStartBlock());
        on.On<ShieldExpired>(static (manager, m) => FindFighter(manager, m.Id)?.playerDefence.SyncBlockTimeOut());
        on.On<ShieldTakeDamage>(static (manager, m) => FindFighter(manager, m.Id)?.playerDefence.SyncTakeDamageNet(m.NewHp));
        on.On<VoiceMessage>(static (manager, m) =>
        {
            // Teams don't hear each other's voice messages.
            if (Settings.ins is { _chat_enable: true }
                && (!MatchSetup.CurrentMode.HasTeams || FindFighter(manager, m.Id) is { } sender && PlayerRootScript.self?.IsSameTeam(sender) == true))
            {
                VoiceMgr.StartDownload(m.FileId);
            }
        });
        on.On<PhysicsFailed>(static (manager, m) =>
        {
            // Sent by the server when the status of this client's own fighter was invalid, usually since its physics have failed.
            if (m.Uuid == StaticData.luuid && FindFighter(manager, m.Id) is { IsLocal: true })
            {
                GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_GameMgrMulti);
                Debug.LogError(" I am IsErrorPhysicsCharacter ");
            }
        });

        on.On<WeaponsSpawned>(static (manager, m) =>
        {
            foreach (var weapon in m.Weapons)
            {
                manager.SyncSpawnWeapon(weapon.ObjectId, weapon.Weapon, weapon.Position.Value);
            }
        });
        on.On<WeaponPickedUp>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerWeaponPickUp(m.Weapon, m.ObjectId));
        on.On<BotPickUp>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerWeaponPickUp(m.Weapon, m.ObjectId));
        on.On<WeaponThrown>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncThrowWeapon(m.ObjectId, m.Weapon, m.Position.Value, m.Direction.Value));
        on.On<BotThrow>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncThrowWeapon(m.ObjectId, m.Weapon, m.Position.Value, m.Direction.Value));
        on.On<WeaponDropped>(static (manager, m) =>
        {
            if (m.LyingWeapon is { } weapon)
            {
                manager.GetSyncPlayer(m.Id)?.SyncDropWeapon(weapon.ObjectId, weapon.Weapon, weapon.Position.Value);
            }
            else
            {
                manager.GetSyncPlayer(m.Id)?.SyncDropWeapon();
            }
        });
    }

    private static PlayerRootScript? FindFighter(MultiPlayerMgr manager, int id)
    {
        var player = manager.GetSyncPlayer(id);
        if (player == null)
        {
            Debug.LogWarning(" can not find player id=" + id);
        }
        return player?.GetComponent<PlayerRootScript>();
    }
}
