using Client.Multiplayer;

namespace Client.Player;

/// <content>The fighter's components for combat, and the last attacker.</content>
public sealed partial class PlayerRootScript
{
    /// <summary>Real seconds after a hit in which a death is credited to the attacker.</summary>
    private const float KillCreditSeconds = 3;

    /// <summary>The last attacker: a fighter, not a tag.</summary>
    private PlayerRootScript? _damagerTag;

    [NotCloned] public PlayerAggress aggress = null!;
    [NotCloned] public PlayerHealth health = null!;
    [NotCloned] public PlayerDefence playerDefence = null!;
    [NotCloned] public SyncablePlayer syncPlayer = null!;
    [NotCloned] public AudioSource? audioSource;

    /// <summary>When the fighter last landed a punch. Blocked and countered ones don't count, nor those against objects without hit points.</summary>
    [NotCloned] public double lastPunchForceTS = double.NegativeInfinity;

    /// <summary>When <see cref="lastTakeDamager"/> was last set, in real seconds since the program's start.</summary>
    [NotCloned] public double LastDamagerTimeStamp { get; private set; } = double.NegativeInfinity;

    /// <summary>Whether the last hit is recent enough to have caused a death.</summary>
    public bool WasHurtRecently => Time.realtimeSinceStartup - LastDamagerTimeStamp < KillCreditSeconds;

    /// <summary>The fighter who gets the credit if this one dies soon.</summary>
    [NotCloned]
    public PlayerRootScript? lastTakeDamager
    {
        get => _damagerTag;
        set
        {
            _damagerTag = value;
            LastDamagerTimeStamp = Time.realtimeSinceStartup;
        }
    }

    /// <summary>The fighter's team, in modes that have some.</summary>
    public TeamKeeper? teamHolder => GetComponent<TeamKeeper>();

    public bool IsSameTeam(PlayerRootScript? other) => other != null && teamHolder is { } team && team.IsSameTeam(other.teamHolder);

    public int GetTeamId() => teamHolder is { } team ? team.id : 0;

    /// <summary>Raises the shield; false when that isn't possible.</summary>
    public bool StartupDefence()
    {
        // The time is below 0 while the fighter is dead.
        if (info.isNotAlive || info.timeForPlayerDropFromSky <= 0 || flyAble)
        {
            return false;
        }
        playerDefence.SetUsed();
        return playerDefence.isDefence;
    }

    /// <summary>Whether this client controls the fighter: the local player's own, characters of the tutorial (robots), and on the host the bots (AI).</summary>
    internal bool IsControlledHere => IsLocalPlayer || isRobot || IsAI && IBattleConnection.Live.IsHost;

    /// <summary>Turns the fighter to where they aim, or their fists would have to go through their own body.</summary>
    internal void FaceAim()
    {
        if (aimTargetTransform != null && Math.Abs(aimTargetTransform.forward.z) > 0.1f)
        {
            isLookRightNow = aimTargetTransform.forward.z < 0;
        }
    }

    private void FindCombatComponents()
    {
        aggress = GetComponent<PlayerAggress>()!;
        health = GetComponent<PlayerHealth>()!;
        playerDefence = GetComponent<PlayerDefence>()!;
        syncPlayer = GetComponent<SyncablePlayer>()!;
        audioSource = GetComponentInChildren<AudioSource>(true);
    }
}
