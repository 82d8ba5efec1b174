using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Modes;

/// <summary>What the player here sees of a race: the cameras, the panels and, on the place for banners, how it went.</summary>
internal sealed class RaceView
{
    private const float TitleSeconds = 5;
    private const float TitleDepth = -15;

    private ParkourCountDown10? _numbers;

    private static UIParkourMode? Panel => UIParkourMode.ins;

    /// <summary>A level has arrived, or begins.</summary>
    public static void Begin(int round)
    {
        FollowRunner();
        Panel?.ReStart();
        Panel?.SetCurrentRound(round, DevConfig.ParkourRoundNum);
        Panel?.StopAt(0);
        UIMovementUI.TrySetActive(true);
    }

    /// <summary>Who has finished the last level, or came too late for it, has looked about freely.</summary>
    public static void FollowRunner()
    {
        if (BattleCameras.ins is { } cameras)
        {
            cameras.parkour_mode_viewer = false;
            cameras.EnableParkourCameraFollowCharacter();
        }
    }

    /// <summary>The player here isn't among the runners.</summary>
    public static void Watch(int round, RaceBook book)
    {
        Panel?.SetCurrentRound(round, DevConfig.ParkourRoundNum);
        Panel?.SyncRankList(book.Round);
        BattleCameras.ins?.WatchRace();
        UIMovementUI.TrySetActive(false);
    }

    /// <summary>The player here has only the last seconds left.</summary>
    public void CountDown() => _numbers = ParkourCountDown10.Show();

    /// <summary>The player here has arrived.</summary>
    public void Arrive(float time, bool hasWon)
    {
        Panel?.StopAt(time);
        HideNumbers();
        ShowTitle(hasWon ? "Effects_NO1" : "Effects_finish", "parkour_win_text_01.wav");
        Base.Events.ins.FireLua("ui", "BattleMapComment_TriggerShow", "arriveTarget");
        BattleCameras.ins?.EnableParkourCameraSlider();
        UIMovementUI.TrySetActive(false);
    }

    /// <summary>The round is over before the player here has arrived.</summary>
    public static void Miss(float time, bool hasRun)
    {
        Panel?.StopAt(time);
        if (hasRun)
        {
            ShowTitle("Effects_unfinished", "parkour_lose_text_01.wav");
        }
    }

    public void HideNumbers()
    {
        Object.Destroy(_numbers == null ? null : _numbers.gameObject);
        _numbers = null;
    }

    private static void ShowTitle(string effect, string sound)
    {
        var made = EffectsLoader.ins?.LoadBattle(effect);
        if (made == null)
        {
            return;
        }
        AudioMgr.PlayInGameSound(made, sound);
        made.FetchComponent<DestroyAfterTime>().time = TitleSeconds;
        made.FetchComponent<DestroyWhenSceneChanged>();
        GameMgr.ins?.Banner.Take(() => Object.Destroy(made));
        if (FrontCamera.Present is { } camera)
        {
            made.transform.position = new Vector3(TitleDepth, camera.transform.position.y, camera.transform.position.z);
            made.transform.SetParent(camera.transform);
        }
    }
}
