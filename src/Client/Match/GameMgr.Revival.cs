using System.Collections;
using Client.Data;
using Client.MapObjects;
using Client.Modes;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <content>In races nobody is out: who falls comes back at his checkpoint, or at the start.</content>
public sealed partial class GameMgr
{
    private const float ReviveTime = 1;

    /// <summary>Above the checkpoint's foot.</summary>
    private const float CheckpointHeight = 1.8f;

    /// <summary>From a start point down to the ground.</summary>
    private const float StartPointHeight = 1.2f;

    private const float EffectDepth = -11;

    /// <summary>A task: after a moment he comes back.</summary>
    public IEnumerator CoParkourRevivePlayer(PlayerRootScript controller)
    {
        yield return new WaitForSecondsRealtime(ReviveTime);
        ParkourRevivePlayer(controller);
    }

    public void ParkourRevivePlayer(PlayerRootScript? controller)
    {
        var race = ParkourGameMgr.ins;
        if (controller == null || topSceneLevelInfo?.StartPointOf(1) is not { } start || race is { _has_process_game_result: true })
        {
            return;
        }
        CheckAllPlayer();
        var checkpoint = race is { EnableRevivePoint: false } ? null : SyncMapObjectParkourRevivePoint.Find(controller.info.parkour_revive_point_id);
        var (place, ground) = checkpoint is { } point
            ? (point.transform.position + new Vector3(0, CheckpointHeight, 0), point.transform.position.y)
            : (start, start.y - StartPointHeight);
        place.x = 0;
        if (Revival.Bring(this, controller, place))
        {
            OneShotEffect.Show(EffectsLoader.ins?.LoadBattle("Effects_revive", false), new Vector3(EffectDepth, ground, place.z), Quaternion.identity, 1);
            if (ParkourGameMgr.IsStoryMode)
            {
                race?.RechangeCamera();
            }
        }
    }

    /// <summary>Everybody runs again from the start.</summary>
    public void ParkourAllPlayerNewGame()
    {
        CheckAllPlayer();
        foreach (var who in characterAllList)
        {
            who.info.parkour_revive_point_id = -1;
            ParkourRevivePlayer(who);
        }
    }

    /// <summary>For some seconds nobody can hurt him.</summary>
    public void ParkourCanDamageFalse(PlayerRootScript? controller)
    {
        if (controller != null)
        {
            Protection.Give(this, controller);
        }
    }

    /// <summary>Without a network: a race goes on for who fell, a story waits for the scripts.</summary>
    private void FallInRace(PlayerRootScript who)
    {
        Protection.Remove(who);
        if (!ParkourGameMgr.IsStoryMode)
        {
            StartCoroutine(CoParkourRevivePlayer(who));
        }
        else if (ParkourGameMgr.ins is { } race && !race.HasEndOfflineMode())
        {
            race.StartCoroutine(race.ShowUIWhenPlayerDeath());
            race.SetOfflineEnableTimeCount(0, 0);
        }
    }
}
