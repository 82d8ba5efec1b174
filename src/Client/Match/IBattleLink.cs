namespace Client.Match;

/// <summary>
/// What the things of a battle ask of the connection to the other players' machines. Of all machines one is the host: it decides, the others
/// follow.
/// </summary>
public interface IBattleLink
{
    /// <summary>Never null: without a connection this machine is its own host, and there is nobody to send to.</summary>
    static IBattleLink Live { get; set; } = new OfflineLink();

    bool IsNetwork { get; }

    /// <summary>Also true without a connection.</summary>
    bool IsHost { get; }

    void SendMapCustomCmd(int id, long cmd);

    void SendMapTakeDamage(int id, int type, long uuid, int newHp);

    void SendDestroyPiece(int spawnId, Vector3 force, float multiplier);

    void SendSpawnObject(int id, int assetId, Vector3 position, Vector3 direction);

    /// <summary>The host's word on a character's hit points.</summary>
    void SendPlayerTakeDamage(int id, int attacker, int newHp, int damage);

    /// <summary>What the boss can take in all.</summary>
    void SendBossHealth(float fullHp);

    /// <summary>The player here has become the boss, or is it no more.</summary>
    void SendBossStatus(bool isBoss);

    void SendPlayerAddForce(int id, int body, Vector3 force, ForceMode mode);

    void SendStartBlock(int id);

    void SendBlockTakeDamage(int id, byte hp);

    void SendBlockTimeOut(int id);

    /// <summary>The server decides who gets a weapon, and what number one has that is let go.</summary>
    void RequestWeaponPickUp(int id, int objectId);

    void RequestWeaponThrow(int id, int weaponId, Vector3 position, Vector3 direction);

    /// <summary>The position counts only when the weapon shall lie in the level.</summary>
    void RequestWeaponDrop(int id, int dropType, Vector3 position);
}
