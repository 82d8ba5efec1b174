using Server;

namespace Client.Data;

/// <summary>Settings for fights, and the times in seconds after which weapons appear and disappear in each mode.</summary>
public sealed class ConfigGeneral : ConfigBase
{
    /// <summary>A thrown weapon hurts above this speed.</summary>
    public float WeaponThrowHitVelocity;

    /// <summary>Factor of the force that moves the attacker's fist and torso in a punch.</summary>
    public float PunchForceFactorAttacter;

    /// <summary>Factor of the forces when the punch hits.</summary>
    public float PunchForceFactorDefender;

    /// <summary>The minimum number of seconds between two punches; at least 0.3 pass in any case.</summary>
    public float PunchCd;

    /// <summary>The loudness of hits by shots.</summary>
    public float BulletAudioFactor;

    /// <summary>The loudness of hits by thrown weapons.</summary>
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

    /// <summary>The weapons from which the hub chooses the one that lies there.</summary>
    public int[] loginSceneSpawnWeaponIds = [];

    /// <summary>Weapons to load before a battle needs them. Empty in our configuration, since levels load their own weapons.</summary>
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
