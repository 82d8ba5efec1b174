using System.Collections;
using Client.Ai;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <content>What a death means: who gets the credit, and whether the level is decided.</content>
public sealed partial class GameMgr
{
    /// <summary>Real seconds for which the text in the middle stays.</summary>
    private const float TextTime = 1.6f;

    /// <summary>A big word in the middle: a cheer when a level ends, or its winner's name.</summary>
    public EngineApi.UI.Text? kingShowText;

    /// <param name="force">He has left; that is nobody's merit.</param>
    public void KillPlayer(PlayerRootScript playerToKill, bool force)
    {
        if (has_run_game_round_over || KillLocking)
        {
            return;
        }
        if (ext is not { PlaysForTheCrown: true })
        {
            characterWhoIsNotDeath.Remove(playerToKill);
            if (Map is { map_expansion: not null } or { MapInfoMode: (int)MapGameMode.Parkour })
            {
                FallInRace(playerToKill);
            }
            else
            {
                EndTry();
            }
            return;
        }
        characterWhoIsNotDeath.Remove(playerToKill);
        GiveCredit(playerToKill);
        playerToKill.lastTakeDamager = null;
        playerToKill.info.Die();
        if (characterWhoIsNotDeath.Count == 2)
        {
            _announcer.TwoAreLeft();
        }
        if (characterWhoIsNotDeath.Count <= LeftPlayerToStartNextGame)
        {
            DecideLevel();
        }
    }

    /// <summary>The winner of a level gets his points and is cheered.</summary>
    public void KingOfNormalBattle(PlayerRootScript? ctrl)
    {
        if (ctrl == null)
        {
            return;
        }
        ctrl.info.ImTheKing();
        if (EffectsLoader.ins?.LoadBattle("Effects_king") is { } crown)
        {
            crown.GetComponent<FollowHead>()!.target = ctrl.GetComponentInChildren<TagPlayerHead>(true)!.transform;
        }
        var colour = PlayerRootScript.IsSelf(ctrl) ? "00FF00" : "FFFFFF";
        ShowText($"<color=#{colour}>{ctrl.info.base_info_name}</color>获得胜利");
    }

    /// <summary>Shows a text in the middle for a moment.</summary>
    public void ShowText(string text)
    {
        if (kingShowText != null)
        {
            kingShowText.text = text;
            StartCoroutine(ClearWinText(text));
        }
    }

    /// <summary>Alone on a map there is nothing to win: a cheer, and the scene decides how it goes on.</summary>
    private void EndTry()
    {
        SlowDown();
        ShowText(ConfigLoader.ins?.GetConfig<ConfigRoundText>()?.Gen() ?? "");
        ext?.OnIsNetworkFalseKillPlayerDone();
    }

    private void GiveCredit(PlayerRootScript victim)
    {
        var killer = victim.lastTakeDamager;
        if (killer != null && killer != victim)
        {
            var before = killer.info.score;
            if (killer.info.KillSomeone(victim))
            {
                AIManager.DeadBecauseOfEnemy(victim, killer);
                TellKill(killer, victim, killer.info.score - before);
                _announcer.SomebodyWasKilled();
                return;
            }
        }
        var gain = 0;
        foreach (var other in characterAllList)
        {
            if (other != victim)
            {
                other.info.KillSelf(victim);
                gain = other.info.score_kill_self_delta;
            }
        }
        TellKill(null, victim, gain);
    }

    private static void TellKill(PlayerRootScript? killer, PlayerRootScript victim, int gain)
    {
        IScriptHost.Live?.EventsFire("uib", "PlayeWasKill",
            [killer?.info.uuid, killer?.info.base_info_name, victim.info.uuid, victim.info.base_info_name, gain]);
        if (gain > 0 && killer != null && PlayerRootScript.IsSelf(killer))
        {
            victim.info.ShowDeathScore(gain);
        }
    }

    private void DecideLevel()
    {
        LeftPlayerToStartNextGame = 1;
        _announcer.LevelEnds();
        Spectating.End();
        var king = characterWhoIsNotDeath.FirstOrDefault();
        KingOfNormalBattle(king);
        AIManager.Team1RoundOver(king);
        ext?.OnLevelDecided(king);
    }

    /// <summary>Who has won the last level wears it on; the others begin anew.</summary>
    private void CrownKings(int kingId)
    {
        foreach (var who in characterAllList)
        {
            var isKing = who.info.id_in_room == kingId;
            who.info.king_ids_num = isKing ? who.info.king_ids_num + 1 : 0;
            who.info.king_ids_num_total += isKing ? 1 : 0;
            who.info.SyncKingType();
        }
    }

    private IEnumerator ClearWinText(string text)
    {
        yield return new WaitForSecondsRealtime(TextTime);
        if (kingShowText != null && kingShowText.text == text)
        {
            kingShowText.text = "";
        }
    }
}
