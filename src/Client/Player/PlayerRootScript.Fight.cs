using Client.Match;

namespace Client.Player;

/// <content>His parts for the fight, and who hurt him.</content>
public sealed partial class PlayerRootScript
{
    private PlayerRootScript? _damagerTag;

    [NotCopied] public PlayerAggress aggress = null!;
    [NotCopied] public PlayerHealth health = null!;
    [NotCopied] public PlayerDefence playerDefence = null!;
    [NotCopied] public SyncablePlayer syncPlayer = null!;
    [NotCopied] public AudioSource? audioSource;

    /// <summary>When his last punch hit somebody.</summary>
    [NotCopied] public float lastPunchForceTS = float.NegativeInfinity;

    /// <summary>Real time since the start.</summary>
    [NotCopied] public float LastDamagerTimeStamp { get; private set; } = float.NegativeInfinity;

    /// <summary>Who gets the credit if he dies soon.</summary>
    [NotCopied]
    public PlayerRootScript? lastTakeDamager
    {
        get => _damagerTag;
        set
        {
            _damagerTag = value;
            LastDamagerTimeStamp = Time.realtimeSinceStartup;
        }
    }

    /// <summary>His team, in modes that have some.</summary>
    public TeamKeeper? teamHolder => GetComponent<TeamKeeper>();

    public bool IsSameTeam(PlayerRootScript? other) => other != null && teamHolder is { } team && team.IsSameTeam(other.teamHolder);

    public int GetTeamId() => teamHolder is { } team ? team.id : 0;

    /// <summary>Raises the shield; false when he can't.</summary>
    public bool StartupDefence()
    {
        if (info.isNotAlive || info.timeForPlayerDropFromSky <= 0 || flyAble)
        {
            return false;
        }
        playerDefence.SetUsed();
        return true;
    }

    /// <summary>Whether this machine decides what he does: the player here, characters of the tutorial, and the bots of the host.</summary>
    internal bool IsRunHere => IsLocal || isRobot || IsAI && IBattleLink.Live.IsHost;

    /// <summary>Who stands still looks where he aims; else his fists would have to go through himself.</summary>
    internal void FaceAim()
    {
        if (aimTargetTransform != null && Math.Abs(aimTargetTransform.forward.z) > 0.1f)
        {
            isLookRightNow = aimTargetTransform.forward.z < 0;
        }
    }

    private void FindFightParts()
    {
        aggress = GetComponent<PlayerAggress>()!;
        health = GetComponent<PlayerHealth>()!;
        playerDefence = GetComponent<PlayerDefence>()!;
        syncPlayer = GetComponent<SyncablePlayer>()!;
        audioSource = GetComponentInChildren<AudioSource>(true);
    }
}
