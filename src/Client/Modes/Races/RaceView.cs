using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Modes;

/// <summary>What the local player sees of a race: the cameras, the panels, and a title with the result.</summary>
internal sealed class RaceView
{
    private const float TitleSeconds = 5;
    private const float TitleDepth = -15;

    private ParkourCountDown10? _countdown;

    private static UIParkourMode? Panel => UIParkourMode.ins;

    /// <summary>Called when a level has been loaded, and when it begins.</summary>
    public static void Start(int round)
    {
        FollowRunner();
        Panel?.ReStart();
        Panel?.SetCurrentRound(round, DevConfig.ParkourRoundNum);
        Panel?.ShowTime(0);
        UIMovementUI.TrySetActive(true);
    }

    /// <summary>Makes the cameras follow the runner again. Players who have finished or joined late can move them freely.</summary>
    public static void FollowRunner()
    {
        if (BattleCameras.ins is { } cameras)
        {
            cameras.parkour_mode_viewer = false;
            cameras.EnableParkourCameraFollowCharacter();
        }
    }

    /// <summary>Called when the local player isn't among the runners.</summary>
    public static void Watch(int round, RaceStandings standings)
    {
        Panel?.SetCurrentRound(round, DevConfig.ParkourRoundNum);
        Panel?.SyncRankList(standings.RoundResults);
        BattleCameras.ins?.WatchRace();
        UIMovementUI.TrySetActive(false);
    }

    /// <summary>Called when the local player has only the last seconds left.</summary>
    public void CountDown() => _countdown = ParkourCountDown10.Show();

    /// <summary>Called when the local player has arrived.</summary>
    public void OnArrival(float time, bool hasWon)
    {
        Panel?.ShowTime(time);
        HideCountdown();
        ShowTitle(hasWon ? "Effects_NO1" : "Effects_finish", "parkour_win_text_01.wav");
        Base.Events.ins.FireLua("ui", "BattleMapComment_TriggerShow", "arriveTarget");
        BattleCameras.ins?.EnableParkourCameraSlider();
        UIMovementUI.TrySetActive(false);
    }

    /// <summary>Called when the round is over before the local player has arrived.</summary>
    public static void ShowTimeUp(float time, bool showsTitle)
    {
        Panel?.ShowTime(time);
        if (showsTitle)
        {
            ShowTitle("Effects_unfinished", "parkour_lose_text_01.wav");
        }
    }

    public void HideCountdown()
    {
        Object.Destroy(_countdown == null ? null : _countdown.gameObject);
        _countdown = null;
    }

    private static void ShowTitle(string effect, string sound)
    {
        var created = EffectsLoader.ins?.LoadBattle(effect);
        if (created == null)
        {
            return;
        }
        AudioMgr.PlayInGameSound(created, sound);
        created.FetchComponent<DestroyAfterTime>().time = TitleSeconds;
        created.FetchComponent<DestroyWhenSceneChanged>();
        GameMgr.ins?.Banner.ReplaceCurrent(remove: () => Object.Destroy(created));
        if (OverlayCamera.Current is { } camera)
        {
            created.transform.position = new Vector3(TitleDepth, camera.transform.position.y, camera.transform.position.z);
            created.transform.SetParent(camera.transform);
        }
    }
}
