using Server;

namespace Client.Data;

/// <summary>Settings for fights, and the times in seconds after which weapons appear and disappear in each mode.</summary>
public sealed class ConfigGeneral : ConfigBase
{
    /// <summary>A thrown weapon hurts above this speed.</summary>
    public float WeaponThrowHitVelocity;
    public float PunchForceFactorAttacter;
    public float PunchForceFactorDefender;
    public float PunchCd;
    public float BulletAudioFactor;
    public float ThrowAudioFactor;

    public float NormalModeFirstGenWeapon;
    public float NormalModeSpawnWeaponInterval;
    public float NormalModeWeaponClearTime;
    public float ParkourModeFirstGenWeapon;
    public float ParkourModeSpawnWeaponInterval;
    public float ParkourModeWeaponClearTime;
    public float TeamModeFirstGenWeapon;
    public float TeamModeSpawnWeaponInterval;
    public float TeamModeWeaponClearTime;
    public float WildMeleeModeFirstGenWeapon;
    public float WildMeleeModeSpawnWeaponInterval;
    public float WildMeleeModeWeaponClearTime;
    public float MeleePKModeFirstGenWeapon;
    public float MeleePKModeSpawnWeaponInterval;
    public float MeleePKModeWeaponClearTime;
    public float GuideModeWeaponClearTime;

    /// <summary>The weapons that lie in the home hub.</summary>
    public int[] loginSceneSpawnWeaponIds = [];

    /// <summary>Weapons to load before a battle needs them. Levels load their own weapons, so our record lists none.</summary>
    public int[] PreloadingWeaponId = [];

    /// <summary>Seconds until the first weapons of a level appear, between later ones, and until a weapon that nobody takes disappears.</summary>
    public (float First, float Interval, float Lasting) GetWeaponTimes(WeaponTiming timing) => timing switch
    {
        WeaponTiming.Race => (ParkourModeFirstGenWeapon, ParkourModeSpawnWeaponInterval, ParkourModeWeaponClearTime),
        WeaponTiming.Teams => (TeamModeFirstGenWeapon, TeamModeSpawnWeaponInterval, TeamModeWeaponClearTime),
        WeaponTiming.Brawl => (WildMeleeModeFirstGenWeapon, WildMeleeModeSpawnWeaponInterval, WildMeleeModeWeaponClearTime),
        WeaponTiming.Duel => (MeleePKModeFirstGenWeapon, MeleePKModeSpawnWeaponInterval, MeleePKModeWeaponClearTime),
        WeaponTiming.Tutorial => (NormalModeFirstGenWeapon, NormalModeSpawnWeaponInterval, GuideModeWeaponClearTime),
        _ => (NormalModeFirstGenWeapon, NormalModeSpawnWeaponInterval, NormalModeWeaponClearTime),
    };
}
