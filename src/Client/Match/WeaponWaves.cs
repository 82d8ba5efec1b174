/*
 * Run is meant to be called every frame: it adds up the time since the level began and, on the
 * host, requests a weapon for each chosen point once the pause is over. The first wave has its own
 * delay, and both delays depend on the level and the battle mode.
 */
using Client.Data;
using Client.MapEditor;

namespace Client.Match;

/// <summary>Lets weapons appear at the weapon points of a running level, all at once and again after a while.</summary>
internal sealed class WeaponWaves
{
    private float spawnWeaponTime;
    private bool firstHasGenWeapon;

    public void Run(GameMgr match)
    {
        // While no level runs, both fields are reset, so the next level starts with the first
        // delay again.
        if (!match.GameHasStartForMap)
        {
            (spawnWeaponTime, firstHasGenWeapon) = (0, false);
            return;
        }
        spawnWeaponTime += Time.deltaTime;
        // The time has already been counted here, so it also grows on machines that aren't the
        // host.
        if (ConfigLoader._ConfigGeneral is not { } times || !IBattleLink.Live.IsHost || match.topSceneLevelInfo is not { } level)
        {
            return;
        }
        var (first, pause) = Pauses(times, level.mode);
        // With a first delay of 3 and a pause of 10, waves come after about 3, 13 and 23 seconds.
        if (spawnWeaponTime < (firstHasGenWeapon ? pause : first))
        {
            return;
        }
        (spawnWeaponTime, firstHasGenWeapon) = (0, true);
        var weapons = level.GetRandomWeaponIndex() ?? [];
        for (var point = 0; point < weapons.Count; point++)
        {
            // The index is the weapon point, the value the weapon; 0 or less leaves the point
            // empty.
            if (weapons[point] > 0 && level.GetWeaponSpawnPoint(point, out var place))
            {
                MultiPlayerMgr.ins?.RequestSpawnWeapon(weapons[point], place);
            }
        }
    }

    /// <summary>
    /// Parkour levels ignore the battle mode.
    /// </summary>
    private static (float First, float Pause) Pauses(ConfigGeneral times, MapGameMode level) => (level, GameMgr.mode) switch
    {
        (MapGameMode.Parkour, _) => (times.ParkourModeFirstGenWeapon, times.ParkourModeSpawnWeaponInterval),
        (MapGameMode.Normal, BattleMode.T1PK) => (times.MeleePKModeFirstGenWeapon, times.MeleePKModeSpawnWeaponInterval),
        (MapGameMode.Normal, BattleMode.T1WildMelee) => (times.WildMeleeModeFirstGenWeapon, times.WildMeleeModeSpawnWeaponInterval),
        (MapGameMode.Normal, BattleMode.Team2V2) => (times.TeamModeFirstGenWeapon, times.TeamModeSpawnWeaponInterval),
        _ => (times.NormalModeFirstGenWeapon, times.NormalModeSpawnWeaponInterval),
    };
}
