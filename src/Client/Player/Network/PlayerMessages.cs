/*
 * Connects battle messages to the fighters they concern. Register gives the router one handler per
 * message type; each looks up the synced player by the message's id and passes the content on to
 * it, or to its fighter's shield. Voice messages, failed physics and spawned weapons are handled
 * differently, as they concern the listener, this client or the whole match. A message for an
 * unknown id has no effect on any fighter.
 */
using Client.Data;
using Client.Multiplayer;
using Client.Presentation;
using Client.Sdk;
using Wire.Battle;

namespace Client.Player;

/// <summary>Handles received messages about fighters and their weapons.</summary>
internal static class PlayerMessages
{
    /// <summary>
    /// The handlers are static and capture nothing: the manager they work on comes with each
    /// message, so registering ties them to no particular match.
    /// </summary>
    public static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        // Bots have message types of their own, but share the players' path from here on, as they
        // do for picking up and throwing weapons.
        router.On<RemotePlayerStatus>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncNewPlayerStstus(m.Status));
        router.On<BotStatus>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncNewPlayerStstus(m.Status));
        router.On<PlayerAttack>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerAttack());
        router.On<PlayerShot>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerAttackShoot(m.Position.Value, m.Direction.Value));
        router.On<PlayerTakeDamage>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerTakeDamage(m.Attacker, m.NewHp, m.Damage));
        router.On<PlayerAddForce>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerAddForce(m.BodyIndex, m.Force.Value, m.Mode));
        // With no fighter found, the null-conditional skips the rest of the chain, playerDefence
        // included.
        router.On<ShieldRaised>(static (manager, m) => FindFighter(manager, m.Id)?.playerDefence.SyncStartBlock());
        router.On<ShieldExpired>(static (manager, m) => FindFighter(manager, m.Id)?.playerDefence.SyncBlockTimeOut());
        router.On<ShieldTakeDamage>(static (manager, m) => FindFighter(manager, m.Id)?.playerDefence.SyncTakeDamageNet(m.NewHp));
        // Without teams the sender isn't looked up at all, so an unknown id neither warns nor
        // blocks the message. With teams, both the sender and the own fighter must exist and be on
        // the same side; otherwise nothing is downloaded.
        router.On<VoiceMessage>(static (manager, m) =>
        {
            // Teams don't hear each other's voice messages.
            if (Settings.ins is { _chat_enable: true }
                && (!MatchSetup.CurrentMode.HasTeams || FindFighter(manager, m.Id) is { } sender && PlayerRootScript.self?.IsSameTeam(sender) == true))
            {
                VoiceMgr.StartDownload(m.FileId);
            }
        });
        router.On<PhysicsFailed>(static (manager, m) =>
        {
            // Sent by the server when the status of this client's own fighter was invalid, usually since its physics have failed.
            if (m.Uuid == StaticData.luuid && FindFighter(manager, m.Id) is { IsLocalPlayer: true })
            {
                // Disconnects at once and hands code 10008 to the scripts. A repeated message
                // isn't reported again until the error is cleared.
                GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_GameMgrMulti);
                Debug.LogError(" I am IsErrorPhysicsCharacter ");
            }
        });

        router.On<WeaponsSpawned>(static (manager, m) =>
        {
            foreach (var weapon in m.Weapons)
            {
                manager.SyncSpawnWeapon(weapon.ObjectId, weapon.Weapon, weapon.Position.Value);
            }
        });
        router.On<WeaponPickedUp>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerWeaponPickUp(m.Weapon, m.ObjectId));
        router.On<BotPickUp>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncPlayerWeaponPickUp(m.Weapon, m.ObjectId));
        router.On<WeaponThrown>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncThrowWeapon(m.ObjectId, m.Weapon, m.Position.Value, m.Direction.Value));
        router.On<BotThrow>(static (manager, m) => manager.GetSyncPlayer(m.Id)?.SyncThrowWeapon(m.ObjectId, m.Weapon, m.Position.Value, m.Direction.Value));
        router.On<WeaponDropped>(static (manager, m) =>
        {
            // Only a weapon that stays on the ground has an object id and a place to pass on;
            // without one, the overload with no arguments is used.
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

    /// <summary>
    /// Returns null with a warning if the id is unknown, but silently if the player has no
    /// PlayerRootScript. Handlers that call GetSyncPlayer themselves skip unknown ids without this
    /// warning.
    /// </summary>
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
