using System.Text.Json;
using Client.Data;
using Client.Maps;
using Client.Multiplayer;

namespace Client.Match;

/// <summary>The statistics of one level, for the creators of maps.</summary>
public sealed class BattleMapStatistic
{
    private static readonly JsonSerializerOptions s_fields = new() { IncludeFields = true };

    public string mapId = "0";

    /// <summary>1 for a free-for-all, 2 for a team fight, 3 for a race.</summary>
    public int mode;
    /// <summary>The number of fighters at the start of the level.</summary>
    public int beginNum;
    /// <summary>The number of fighters, dead or alive, at the end of the level.</summary>
    public int endNum;

    /// <summary>Whole seconds until the first kill.</summary>
    public int fbTime;
    public int endTime;

    /// <summary>Double and triple kills; a triple kill counts as both.</summary>
    public int mkill;
    /// <summary>The number of players who have finished the race.</summary>
    public int parkourArriveNum;
    /// <summary>The sum of the finishers' times, in whole seconds.</summary>
    public int parkourArriveTime;

    /// <summary>The number of deaths that no other fighter has caused.</summary>
    public int mapKill;
    /// <summary>The number of deaths that another fighter has caused.</summary>
    public int playerKill;
    /// <summary>1 if the boss of the level was defeated.</summary>
    public int playerWin;
    /// <summary>1 if the boss of the level has won.</summary>
    public int bossWin;

    public static BattleMapStatistic Start(GameMgr match) => new()
    {
        mapId = match.GetCurrentCustomId(),
        mode = match.topSceneLevelInfo is { mode: MapGameMode.Parkour } ? 3 : MatchSetup.CurrentMode.HasTeams ? 2 : 1,
        beginNum = match.characterAllList.Count,
    };

    public void RecordDeath(bool killByPlayer, float time)
    {
        if (!killByPlayer)
        {
            mapKill++;
            return;
        }
        playerKill++;
        fbTime = playerKill == 1 ? (int)time : fbTime;
    }

    public void RecordMultiKill() => mkill++;

    public void RecordArrival(float time) => (parkourArriveNum, parkourArriveTime) = (parkourArriveNum + 1, parkourArriveTime + (int)time);

    /// <summary>Called when the level is over: the host of a room passes the statistics to the scripts.</summary>
    public void Finish(GameMgr match)
    {
        match.mapStatistic = null;
        (endTime, endNum) = ((int)match.Announcer.LevelTime, match.characterAllList.Count);
        if (IBattleConnection.Live is { IsNetwork: true, IsHost: true })
        {
            Base.Events.ins.FireLua("Battle", "MapStatistic", JsonSerializer.Serialize(this, s_fields));
        }
    }
}
