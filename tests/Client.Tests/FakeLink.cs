using Client.Match;

namespace Client.Tests;

/// <summary>A connection that writes down what is sent.</summary>
public sealed class FakeLink : IBattleLink
{
    public List<string> Sent { get; } = [];

    public bool IsNetwork => true;

    public bool IsHost { get; set; }

    public void SendMapCustomCmd(int id, long cmd) => Sent.Add($"cmd {id} {cmd}");

    public void SendMapTakeDamage(int id, int type, long uuid, int newHp) => Sent.Add($"hp {id} {uuid} {newHp}");

    public void SendDestroyPiece(int spawnId, Vector3 force, float multiplier) => Sent.Add($"piece {spawnId}");

    public void SendSpawnObject(int id, int assetId, Vector3 position, Vector3 direction) => Sent.Add($"spawn {id} {assetId}");

    public void SendPlayerTakeDamage(int id, int attacker, int newHp, int damage) => Sent.Add($"wound {id} {attacker} {newHp} {damage}");

    public void SendBossHealth(float fullHp) => Sent.Add($"boss hp {fullHp}");

    public void SendBossStatus(bool isBoss) => Sent.Add($"boss {isBoss}");

    public void SendPlayerAddForce(int id, int body, Vector3 force, ForceMode mode) => Sent.Add($"force {id} {body}");

    public void SendStartBlock(int id) => Sent.Add($"block {id}");

    public void SendBlockTakeDamage(int id, byte hp) => Sent.Add($"block hp {id} {hp}");

    public void SendBlockTimeOut(int id) => Sent.Add($"block over {id}");

    public void RequestWeaponPickUp(int id, int objectId) => Sent.Add($"pick up {id} {objectId}");

    public void RequestWeaponThrow(int id, int weaponId, Vector3 position, Vector3 direction) => Sent.Add($"throw {id} {weaponId}");

    public void RequestWeaponDrop(int id, int dropType, Vector3 position) => Sent.Add($"drop {id} {dropType}");
}
