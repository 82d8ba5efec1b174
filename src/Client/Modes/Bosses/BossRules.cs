using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>The level with a boss is the last one: who wins it ends the match.</summary>
public abstract class BossRules : ScriptBehaviour, IModeRules
{
    /// <summary>A level can be decided so early that the server doesn't believe it yet.</summary>
    private const float AskAgain = 1;

    private bool _isDecided;
    private float _sinceAsked;

    protected static GameMgr Match => GameMgr.ins!;

    protected static ConfigBoss Config => ConfigLoader.ins?.GetConfig<ConfigBoss>() ?? new ConfigBoss();

    public abstract void AfterDeath(PlayerRootScript victim, bool hasLeft);

    protected override void Awake() => Match.Rules = this;

    protected override void Update()
    {
        if (_isDecided && !Match.has_run_game_round_over && (_sinceAsked += Time.unscaledDeltaTime) > AskAgain)
        {
            Ask();
        }
    }

    /// <summary>Somebody has brought the boss down; null when it was nobody's merit.</summary>
    protected void BossFell(PlayerRootScript? hero, int points)
    {
        if (_isDecided)
        {
            return;
        }
        if (hero != null)
        {
            hero.info.score += points;
            hero.info.has_kill_boss = true;
            IScriptHost.Live?.EventsFire("uib", "BossSpecialLevelBossDie", [hero.info.battle_name, hero.info.uuid, points]);
        }
        Decide(hero);
    }

    protected void BossWon(PlayerRootScript? boss)
    {
        if (!_isDecided)
        {
            IScriptHost.Live?.EventsFire("uib", "BossSpecialLevelBossWin", []);
            Decide(boss);
        }
    }

    private void Decide(PlayerRootScript? king)
    {
        _isDecided = true;
        Match.Announcer.LevelEnds();
        Match.KingOfNormalBattle(king);
        Match.Players.Crown(king == null ? 0 : king.info.id_in_room);
        IScoreRules.Live?.ScoresChanged();
        Ask();
    }

    private void Ask()
    {
        _sinceAsked = 0;
        IBattleLink.Live.Ask(new Wire.Battle.RoundOverRequest());
    }
}
