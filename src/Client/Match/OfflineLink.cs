namespace Client.Match;

/// <summary>No connection at all.</summary>
public sealed class OfflineLink : IBattleLink
{
    public bool IsNetwork => false;

    public bool IsHost => true;

    public void SendMapCustomCmd(int id, long cmd) { }

    public void SendMapTakeDamage(int id, int type, long uuid, int newHp) { }

    public void SendDestroyPiece(int spawnId, Vector3 force, float multiplier) { }

    public void SendSpawnObject(int id, int assetId, Vector3 position, Vector3 direction) { }
}
