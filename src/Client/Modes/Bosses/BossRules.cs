using Client.Core;
using Client.Data;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Modes;

/// <summary>The rules of a match's last level, with a machine or a player as the boss. A boss who is still alive when the time is up has won.</summary>
public abstract class BossRules : ScriptBehaviour, IModeRules
{
    /// <summary>The seconds that remain for the last opponent of a boss while other players can only watch.</summary>
    private const float LastChanceSeconds = 20;

    private bool _isDecided;
    private bool _hasLastChance;

    /// <summary>The boss is danger enough.</summary>
    public bool HasBlackHole => false;

    [NotCloned] public bool HasMachineBossWon { get; private set; }

    protected static GameMgr Match => GameMgr.ins!;

    protected static ConfigBoss Config => ConfigLoader.ins?.GetConfig<ConfigBoss>() ?? new ConfigBoss();

    /// <summary>The event that informs the scripts when the local player has beaten the boss.</summary>
    protected abstract string VictoryEvent { get; }

    /// <summary>The number of living fighters when the boss has only one opponent left. A player who is the boss counts, too.</summary>
    protected abstract int LivingFightersWithOneOpponentLeft { get; }

    public virtual int AddKillBonus(PlayerRootScript victim, PlayerRootScript killer) => 0;

    public abstract void OnDeathCounted(PlayerRootScript victim, PlayerRootScript? killer, bool hasLeft);

    public abstract void OnMatchEnded();

    /// <summary>Forgets a victory that only this client saw while its connection was interrupted: the host's match still runs.</summary>
    void ISnapshotPart.ReadFrom(MMStream from)
    {
        if (!Match.has_run_game_round_over)
        {
            _isDecided = HasMachineBossWon = false;
        }
    }

    protected override void Awake() => Match.Rules = this;

    protected override void Update()
    {
        if (!_hasLastChance && Match.IsUndecided && Match.Players.Alive.Count == LivingFightersWithOneOpponentLeft && Match.Players.All.Exists(IsWaiting))
        {
            _hasLastChance = true;
            Match.Clock.Shorten(LastChanceSeconds);
        }
        if (_isDecided && !Match.has_run_game_round_over)
        {
            Match.Clock.RequestEnd();
        }
    }

    /// <summary>Gives points to the player who has beaten the boss, and returns them; 0 if nobody gets the credit or the match is decided.</summary>
    /// <param name="details">Further arguments of the event for the scripts.</param>
    protected int RewardVictory(PlayerRootScript? killer, int points, params object[] details)
    {
        if (_isDecided || killer == null)
        {
            return 0;
        }
        killer.info.score += points;
        killer.info.has_kill_boss = true;
        FireEvent("BossSpecialLevelBossDie", [killer.info.battle_name, killer.info.uuid, .. details]);
        if (PlayerRootScript.IsSelf(killer))
        {
            FireEvent(VictoryEvent);
        }
        return points;
    }

    /// <summary>Called when the boss has been defeated, which ends the match. The killer is null if nobody gets the credit.</summary>
    protected void OnBossDefeated(PlayerRootScript? killer)
    {
        if (!_isDecided)
        {
            Match.mapStatistic?.playerWin = 1;
            Decide(killer);
            Match.Banner.Show(
                killer == null ? Language.Translate("The boss is down") : Language.Translate("{0} has brought the boss down", killer.info.base_info_name));
        }
    }

    /// <param name="boss">Null if the boss isn't a player.</param>
    protected void OnBossWon(PlayerRootScript? boss)
    {
        if (_isDecided)
        {
            return;
        }
        Match.mapStatistic?.bossWin = 1;
        HasMachineBossWon = boss == null;
        Decide(boss);
        FireEvent("BossSpecialLevelBossWin", HasMachineBossWon);
        if (HasMachineBossWon)
        {
            Match.Banner.Show(Language.Translate("The boss wins"), isAtBottom: true);
        }
    }

    protected void Decide(PlayerRootScript? king)
    {
        if (_isDecided)
        {
            return;
        }
        _isDecided = true;
        Match.Announcer.OnLevelEnded();
        Match.KingOfNormalBattle(king);
        Match.Players.Crown(king == null ? 0 : king.info.id_in_room);
        Match.ScoreNotifier.NotifyAll();
    }

    /// <summary>True for players who can only watch. Bots don't mind waiting.</summary>
    private static bool IsWaiting(PlayerRootScript fighter) => fighter != null && !fighter.IsAI && fighter.info.isNotAlive;

    private static void FireEvent(string eventName, params object?[] values) => Base.Events.ins.FireLua("uib", eventName, values);
}
