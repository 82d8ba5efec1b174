/*
 * Runs one client against a server at the pace of the wall clock. Play steps a headless host one
 * frame at a time, lets the bot move after each, and yields a line for every queued error and
 * finished match. Two counters of simulated seconds drive the cycle: one in the GameLogin scene
 * leads to a match request through Lua, the other on a results panel leads to a click on Home.
 * Play is an iterator, so nothing starts until the caller enumerates it.
 */
using Client.Data;
using Client.Match;
using Client.Net;
using Client.Script;
using Client.Ui;
using EngineApi.UI;
using Wire;

namespace Tournament;

/// <summary>Plays matches of all modes on a server, in real time. A bot controls the player's fighter.</summary>
public static class OnlineSoakTest
{
    private const int FramesPerSecond = 50;

    /// <summary>How long all clients request the same mode, so that they meet.</summary>
    private const double ModeSeconds = 300;

    private const double HubSeconds = 20;
    private const double ResultsSeconds = 4;

    /// <summary>Reports each match and each error.</summary>
    public static IEnumerable<string> Play(string address, float minutes, NetworkConditions conditions)
    {
        StaticData.splash_has_play = true;
        ServerAddress.SessionOverride = address;
        SocketClient.SimulatedConditions = conditions;
        var errors = new Queue<string>();
        using var host = new HeadlessHost(Environment.ProcessId);
        // A lambda cannot yield, so errors wait in the queue until the loop reports them after the
        // frame.
        Debug.logMessageReceived += (text, trace, type) =>
        {
            if (type is not (LogType.Log or LogType.Warning))
            {
                errors.Enqueue($"{text} {trace}");
            }
        };
        host.Load("GameLogin");
        var bot = new LocalBotController();
        var clock = System.Diagnostics.Stopwatch.StartNew();
        var frames = 0L;
        // Starts at 16 of 20 seconds, so the first request goes out after about 4 seconds in the
        // hub.
        var secondsInHub = HubSeconds - ResultsSeconds;
        var secondsInResults = 0.0;
        var matches = 0;
        var levels = 0;
        GameMgr.GameHasStartEvent += begins => levels += begins ? 1 : 0;
        while (clock.Elapsed.TotalMinutes < minutes)
        {
            host.RunFrames(1, 1f / FramesPerSecond);
            frames++;
            bot.Move();
            while (errors.TryDequeue(out var error))
            {
                yield return $"{clock.Elapsed:hh\\:mm\\:ss} ERROR {error}";
            }
            if (SceneManager.activeScene.name == "GameLogin")
            {
                secondsInHub += 1.0 / FramesPerSecond;
                if (secondsInHub > HubSeconds)
                {
                    // If no match has begun 20 seconds later, the request is repeated, with the
                    // mode chosen anew.
                    secondsInHub = 0;
                    LuaMgr.ins!.luaState!.Run($"Rooms.find_match({(int)GetModeToRequest()}, function() end)");
                }
            }
            else if (UIMgr.ins?.activePanelLst.Find(static panel => panel.name.Contains("Over")) is { } results
                && (secondsInResults += 1.0 / FramesPerSecond) > ResultsSeconds)
            {
                matches++;
                yield return $"{clock.Elapsed:hh\\:mm\\:ss} match {matches} of mode {(int)MatchSetup.CurrentMode.RoomKind}: "
                    + $"{levels} levels, {GameMgr.ins?.characterAllList.Count} fighters; {SoakTest.DescribeResources()}";
                (secondsInResults, secondsInHub, levels) = (0, HubSeconds - ResultsSeconds, 0);
                results.transform.Find("Stage/Window/Buttons/Home")!.GetComponent<Button>()!.onClick!.Invoke();
            }
            // Measures against the total frame count, so delays don't add up: frame 500 is due at
            // 10 s, and a late loop skips sleeping until it has caught up.
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, (double)frames / FramesPerSecond - clock.Elapsed.TotalSeconds)));
        }
    }

    /// <summary>
    /// Clients with matching clocks agree without exchanging anything: second 899 falls in window
    /// 2, second 900 in window 3, and the remainder picks the mode.
    /// </summary>
    private static BattleEntryMode GetModeToRequest() =>
        SoakTest.Modes[(int)(DateTimeOffset.UtcNow.ToUnixTimeSeconds() / ModeSeconds) % SoakTest.Modes.Length];
}
