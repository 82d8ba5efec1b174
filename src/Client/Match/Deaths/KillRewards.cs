using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>The local player's rewards for kills besides points: medals on the screen, and progress in the daily tasks.</summary>
internal static class KillRewards
{
    private const float MedalOffset = 5;

    public static void AddRewards(PlayerInfo killer)
    {
        if (MatchSetup.CurrentMode.CountsForTasks)
        {
            GameMgr.TaskProgress.RecordKill(MatchSetup.CurrentMode.HasTeams, killer.continue_kill_num, killer.continue_kill2more_num);
        }
        ShowMedal(killer.kill_num_not_die);
    }

    /// <summary>Shows a medal for each of the first three kills since the player's last death.</summary>
    private static void ShowMedal(int kills)
    {
        if (kills is < 1 or > 3 || Camera.main is not { } camera)
        {
            return;
        }
        // L, R and M are the bronze, silver and gold medal.
        var medal = "Ui_Effects_medal_" + "LRM"[kills - 1];
        foreach (var part in new[] { medal, medal + "2" })
        {
            if (EffectsLoader.ins?.LoadBattle(part) is { } effect)
            {
                effect.transform.position = new Vector3(effect.transform.position.x, camera.transform.position.y - MedalOffset, camera.transform.position.z);
            }
        }
    }
}
