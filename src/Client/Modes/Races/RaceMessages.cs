using Client.Core;
using Client.Maps;
using Client.Match;
using Client.Multiplayer;
using Wire.Battle;

namespace Client.Modes;

/// <summary>Handles the network messages about a race.</summary>
internal static class RaceMessages
{
    public static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        router.On<RaceTime>(static (_, clock) => ParkourGameMgr.ins?.SyncGameParkourSyncStatus(clock.Seconds));
        router.On<RunnerFinished>(static (_, arrival) => ParkourGameMgr.ins?.SyncReachFinalPoint(arrival.Id, arrival.Time));
        // Clients that load slowly get this before their level is loaded, so the component may be missing.
        router.On<RaceRound>(static (_, round) =>
        {
            if (GameMgr.MapMode == MapGameMode.Parkour)
            {
                GameMgr.ins?.FetchComponent<ParkourGameMgr>().SyncParkourRoundNum(round);
            }
        });
        router.On<RaceEnded>(static (_, _) => ParkourGameMgr.ins?.SyncProcessGameResult());
    }
}
