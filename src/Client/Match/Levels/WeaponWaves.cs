using Client.Data;
using Client.Multiplayer;

namespace Client.Match;

/// <summary>Makes weapons appear at the weapon points of a running level, all at once, in regular waves.</summary>
internal sealed class WeaponWaves
{
    /// <summary>The maximum number of weapons that a point offers.</summary>
    private const int MaxWeaponsPerPoint = 10;

    private float _sinceLastWave;
    private bool _hasFirstWaveSpawned;

    public void Run(GameMgr match)
    {
        if (!match.GameHasStartForMap)
        {
            (_sinceLastWave, _hasFirstWaveSpawned) = (0, false);
            return;
        }
        _sinceLastWave += Time.deltaTime;
        if (ConfigLoader._ConfigGeneral is not { } config || !IBattleConnection.Live.IsHost || match.topSceneLevelInfo is not { } level)
        {
            return;
        }
        var (first, interval, _) = config.GetWeaponTimes(SpawnedWeapons.Timing);
        if (_sinceLastWave < (_hasFirstWaveSpawned ? interval : first))
        {
            return;
        }
        if (!_hasFirstWaveSpawned && match.Levels.Current is { mapIndex: > 0, customsId: 0 })
        {
            // Despite its name, GetRandomWeaponIndex takes the weapons of each point in a fixed order, and most levels only last for two or three waves.
            // Skipping a random number of weapons first makes these waves differ from match to match. In players' maps the creator chooses the order.
            for (var skipped = Random.Range(0, MaxWeaponsPerPoint); skipped > 0; skipped--)
            {
                level.GetRandomWeaponIndex();
            }
        }
        (_sinceLastWave, _hasFirstWaveSpawned) = (0, true);
        var weapons = level.GetRandomWeaponIndex() ?? [];
        for (var point = 0; point < weapons.Count; point++)
        {
            if (weapons[point] > 0 && level.GetWeaponSpawnPoint(point, out var position))
            {
                MultiPlayerMgr.ins?.RequestSpawnWeapon(weapons[point], position);
            }
        }
    }
}
