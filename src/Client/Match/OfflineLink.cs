/*
 * Stands in for a network connection when there is none: it calls itself the host but not a
 * network, and its send and request methods return at once without effect or error.
 */
namespace Client.Match;

/// <summary>No connection at all.</summary>
public sealed class OfflineLink : IBattleLink
{
    public bool IsNetwork => false;

    /// <summary>
    /// Code that acts only on the host therefore runs on this machine.
    /// </summary>
    public bool IsHost => true;

    public void SendMapCustomCmd(int id, long cmd) { }

    public void SendMapTakeDamage(int id, int type, long uuid, int newHp) { }

    public void SendDestroyPiece(int spawnId, Vector3 force, float multiplier) { }

    public void SendSpawnObject(int id, int assetId, Vector3 position, Vector3 direction) { }

    public void SendPlayerTakeDamage(int id, int attacker, int newHp, int damage) { }

    public void SendBossHealth(float fullHp) { }

    public void SendBossStatus(bool isBoss) { }

    public void SendPlayerAddForce(int id, int body, Vector3 force, ForceMode mode) { }

    public void SendStartBlock(int id) { }

    public void SendBlockTakeDamage(int id, byte hp) { }

    public void SendBlockTimeOut(int id) { }

    /// <summary>
    /// No answer follows a request, so the caller can't wait for one here.
    /// </summary>
    public void RequestWeaponPickUp(int id, int objectId) { }

    public void RequestWeaponThrow(int id, int weaponId, Vector3 position, Vector3 direction) { }

    public void RequestWeaponDrop(int id, int dropType, Vector3 position) { }
}
