using Client.App;
using Client.Core;
using Client.Modes;
using Client.Net;
using EngineApi;
using Wire;

/// <summary>One run of the game, from its first scene to its end.</summary>
internal static class Session
{
    public static void Run(Options options)
    {
        using var server = new EmbeddedServer();
        // Without a window the game's clock runs faster than a server could respond.
        ServerAddress.SessionOverride = options.Server is null && options.Headless ? "none" : options.Server;
        ServerAddress.FindOrStartLocalServer = ServerAddress.SessionOverride == "none" ? null : server.FindOrStart;
        var seed = options.Seed ?? System.Random.Shared.Next();
        if (options.Headless)
        {
            Startup.ConnectParts();
            using var host = new HeadlessHost(seed, options.Data is null ? null : Application.persistentDataPath);
            ApplyOptions(options, host.engine);
            while (!host.engine.wantsToQuit && !IsOver(options))
            {
                host.RunFrames();
            }
            Startup.End();
            return;
        }
        // Developers, who start in a scene of their choice, get the full log.
        Debug.isTerse = options.Scene is null;
        DebugHelper.KeepEarlyLines();
        var (width, height) = options.Size ?? (1280, 720);
        using var window = new WindowHost(new WindowOptions
        {
            width = width,
            height = height,
            fitsDesktop = options.Size is null,
            icon = Path.Combine(Application.dataPath, "UI", "Icon.png"),
            startupWork = WarmUp,
        }, seed);
        Startup.LogSystem();
        // Demo scenes without scripts write no log file, and with --scene the terminal shows everything.
        if (!Startup.IsStorageTemporary && options.Scene is null)
        {
            Console.WriteLine($"Log: {Application.persistentDataPath}/log.txt");
        }
        ApplyOptions(options, window.engine);
        // Loads the first scene; before that there is nothing to see.
        window.engine.RunFrame(0);
        window.RunFrame();
        // After the first frame, but early enough that the first messages of a match needn't wait for it.
        _ = Task.Run(BattleMessage.CompileLayouts);
        var screenshots = new ScreenshotSchedule(options, window);
        var stutterMonitor = options.Stutter ? new StutterMonitor() : null;
        while (window.RunFrame() && !IsOver(options))
        {
            stutterMonitor?.Check();
            screenshots.TakeDue();
        }
        Startup.End();
        screenshots.TakeLast();
    }

    /// <summary>Makes the first frame without a window while the system opens one. Making it again for the window then takes half as long.</summary>
    private static void WarmUp()
    {
        Startup.ConnectParts();
        using var warmUpEngine = new Engine();
        EngineSetup.AddModules(warmUpEngine);
        SceneManager.LoadScene(Startup.FirstScene);
        warmUpEngine.RunFrame(0);
        warmUpEngine.RunFrame(0);
    }

    private static void ApplyOptions(Options options, Engine engine)
    {
        if (options.Input is { } file)
        {
            engine.Get<InputModule>().AddSource(InputScript.Load(file));
        }
        if (options.Screenshot is not null)
        {
            // So that screenshots show the same moments however slowly the computer renders.
            Time.captureFramerate = 60;
        }
        if (options.Seed is not null)
        {
            RecentLevels.Clear();
        }
        SocketClient.SimulatedConditions = options.SimulatedConditions;
        SceneManager.LoadScene(options.Scene
            ?? (options.Room is { } room ? Startup.PrepareRoom(room.Server, room.Name, options.Mode)
                : options.Level is not null || options.Mode is not null ? Startup.PrepareMatch(options.Level ?? 0, options.Mode, options.Watch)
                : Startup.FirstScene));
    }

    private static bool IsOver(Options options) =>
        Time.realtimeSinceStartup >= (options.Seconds ?? (options.ScreenshotTimes.Length > 0 ? options.ScreenshotTimes[^1] : double.PositiveInfinity));
}
