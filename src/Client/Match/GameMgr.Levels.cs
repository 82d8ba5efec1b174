using System.Collections;
using Client.App;
using Client.MapObjects;
using Client.Player;
using Client.Presentation;
using Client.Ui;

namespace Client.Match;

/// <content>From one level to the next: the old one ends, the new one comes, everybody flies to his place, and it begins.</content>
public sealed partial class GameMgr
{
    private const float SlowMotion = 0.3f;

    /// <summary>Real seconds of slow motion when a level is decided.</summary>
    private const float FinalMoment = 1.5f;

    /// <summary>Real seconds in which a new level can be looked at.</summary>
    private const float LookAround = 1.8f;

    private const float CountDown = 1;

    /// <summary>The level being played or loaded.</summary>
    [NotCopied] public LoadMapInfo mLoadMapInfo { get; private set; } = LoadMapInfo.None;

    public int CurrentLevelIndex => mLoadMapInfo.mapIndex;

    /// <summary>The number of the player's map that is played, as text; "0" for the game's own levels.</summary>
    public string GetCurrentCustomId() => mLoadMapInfo.customsId.ToString();

    /// <summary>The present level ends in slow motion, then the next one comes. While that is under way, further wishes are dropped.</summary>
    public void ChangeSceneLevel(LoadMapInfo info)
    {
        if (KillLocking)
        {
            return;
        }
        KillLocking = true;
        GameHasStartForMap = false;
        SlowDown();
        StartCoroutine(StartMatchAsyc(info));
    }

    /// <summary>The last level has been decided: from now on deaths change nothing.</summary>
    public void EndMatch(int kingId)
    {
        has_run_game_round_over = true;
        CrownKings(kingId);
        SlowDown();
    }

    /// <summary>Goes over to a level at once.</summary>
    public void StartMatch(LoadMapInfo info)
    {
        KillLocking = true;
        GameHasStartForMap = false;
        MultiPlayerMgr.ins?.ClearSpawnWeapons();
        MultiPlayerMgr.ins?.ClearSpawnObjects();
        MultiPlayerMgr.ClearWhenLoadScene();
        characterWhoIsNotDeath.Clear();
        topSceneLevelInfo?.DisableCollider();
        StartCoroutine(StartMapSequence(info));
    }

    /// <summary>The moment that everybody wants to see.</summary>
    private void SlowDown()
    {
        Core.GameSpeed.Hold(this, SlowMotion);
        StartCoroutine(ResumeTimeScale());
    }

    private IEnumerator ResumeTimeScale()
    {
        yield return new WaitForSecondsRealtime(FinalMoment);
        Core.GameSpeed.Release(this);
    }

    private IEnumerator StartMatchAsyc(LoadMapInfo info)
    {
        yield return new WaitForSecondsRealtime(FinalMoment);
        StartMatch(info);
    }

    private IEnumerator StartMapSequence(LoadMapInfo info)
    {
        CheckAllPlayer();
        DissarmPlayers();
        characterAllList.ForEach(static who => who.Hold(true));
        ShrinkLeftovers();
        yield return RemoveMap(mLoadMapInfo.mapIndex);
        edgebox_gaming.SetActive(false);
        yield return SceneMgr.LoadLevelAdditiveAsync(info.mapIndex);
        mLoadMapInfo = info;
        if (topSceneLevelInfo is not { } level)
        {
            Debug.LogError("There is no level " + info.mapIndex);
            yield break;
        }
        level.SerializeMapInfo?.Load(info.customsId);
        level.GetComponent<MapSceneRoot>()?.AutoLoadSyncable(this);
        edgebox_gaming.SetActive(true);
        level.DisableCollider();
        characterAllList.Sort(PlayerRootScript.Comparer);
        foreach (var who in characterAllList)
        {
            if (level.StartPointOf(who.syncPlayer.id) is { } place)
            {
                StartCoroutine(StartFlight.To(place, who));
            }
        }
        StartCoroutine(LevelTravel.Arrive(level));
        yield return new WaitForSecondsRealtime(LookAround);
        SyncPlayDountDown();
        yield return new WaitForSecondsRealtime(CountDown);
        SyncStartGame(info);
    }

    private IEnumerator RemoveMap(int index)
    {
        if (topSceneLevelInfo is not { } old)
        {
            yield break;
        }
        yield return LevelTravel.Leave(old);
        yield return SceneMgr.UnloadLevel(index);
    }

    private void SyncPlayDountDown()
    {
        BattleBgAudio.ins?.ChangeLevel();
        UICountDown.ins?.Play();
        AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.gameStart);
    }

    private void SyncStartGame(LoadMapInfo info)
    {
        _announcer.LevelBegins();
        _blackHoles.LevelBegins();
        CrownKings(info.kingId);
        topSceneLevelInfo?.OpenPhysicsColliderEnable();
        KillLocking = false;
        ReviveAllPlayers();
        GameHasStartForMap = true;
        topSceneLevelInfo?.RaiseGameStart();
    }

    private void ReviveAllPlayers()
    {
        CheckAllPlayer();
        characterWhoIsNotDeath.Clear();
        foreach (var who in characterAllList)
        {
            characterWhoIsNotDeath.Add(who);
            who.health.Revive();
            who.info.CanTakeDamage = true;
            who.Hold(false);
        }
    }

    private static void ShrinkLeftovers()
    {
        foreach (var leftover in FindObjectsOfType<DestroyWhenSceneChanged>())
        {
            Core.Extension.FetchComponent<ShrinkWithTime>(leftover).time = 1;
        }
    }
}
