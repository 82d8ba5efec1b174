using Client.Ai;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Playground;
using Client.Presentation;
using Client.Script;
using Client.Ui;
using EngineApi.EventSystems;
using Server;

namespace Client.App;

/// <summary>Sets up everything that the first scene needs, with or without a window.</summary>
public static class Startup
{
    /// <summary>The scene in which the game begins by default.</summary>
    public const string FirstScene = StartupScenes.FirstScene;

    /// <summary>Prepares a match against bots, and returns its scene. Level 0 stands for any level.</summary>
    public static string PrepareMatch(int level, int? mode = null, bool onlyWatch = false)
    {
        MatchSetup.Next = new(level, OnlyWatch: onlyWatch)
        {
            Mode = GetMode(mode) ?? GameLevels.GetMode(level),
        };
        return "GameLobby";
    }

    /// <summary>For tests: prepares a match in a room that the server opens for the first client that joins, and returns the match's scene.</summary>
    public static string PrepareRoom(System.Net.IPEndPoint server, string name, int? mode)
    {
        PublicData.SetBaseData(server.Address.ToString(), server.Port, name, name, token: 1);
        MatchSetup.Next = MatchSetup.ForRoom(name, GetMode(mode) ?? GameModes.LastStanding);
        StaticData.SetUUID($"{Environment.ProcessId}");
        StaticData.name = StaticData.battle_name = $"Fighter {Environment.ProcessId}";
        return "GameLobby";
    }

    private static GameMode? GetMode(int? mode) => mode is { } number ? GameModes.Find((BattleEntryMode)number) : null;

    /// <summary>Whether all saved files are lost when the program ends. A game can do without them, a server can't.</summary>
    public static bool IsStorageTemporary => PlayerFolder.UnwritableFolder.Length > 0;

    /// <summary>Logs what one has to know of the program and the computer to understand a player's log. Nothing of it is about the player.</summary>
    public static void LogSystem()
    {
        var built = File.GetLastWriteTimeUtc(typeof(Startup).Assembly.Location);
        // ./play and ./package write it (tools/setup.sh).
        var commitFile = Path.Combine(AppContext.BaseDirectory, "commit.txt");
        var commit = File.Exists(commitFile) ? File.ReadAllText(commitFile) : "";
        var desktop = string.Join(' ', new[] { "XDG_CURRENT_DESKTOP", "XDG_SESSION_TYPE" }.Select(Environment.GetEnvironmentVariable));
        var screen = Screen.currentResolution;
        var language = Preferences.GetString("language") is { Length: > 0 } chosen ? chosen : Application.systemLanguage;
        Debug.Log($"Version {ClientVersions.CurrentText} {commit}".Trim() + $", built {built:yyyy-MM-dd}. System: {SystemInfo.operatingSystem}, {desktop}. "
            + $"Processor: {SystemInfo.processorCount} x {SystemInfo.processorType}, {SystemInfo.systemMemorySize} MB. "
            + $"Graphics: {SystemInfo.graphicsDevice}. Screen: {screen.width}x{screen.height}, {screen.refreshRate} Hz. Language: {language}");
    }

    /// <summary>Called when the game ends, unless it crashes.</summary>
    public static void End() => UpdateHealthCheck.End();

    /// <summary>Called before an engine exists.</summary>
    public static void Prepare(string? dataFolder = null)
    {
        SetFolders(dataFolder);
        ConnectParts();
    }

    /// <summary>Sets the folders of the content and of the player's files.</summary>
    /// <param name="isGame">The game tries new updates; other programs that read the content use one that is known to work.</param>
    public static void SetFolders(string? dataFolder, bool isGame = false)
    {
        (Application.productName, Application.version) = ("Tumblecrown", DevConfig.Version + ".0");
        Application.persistentDataPath = PlayerFolder.Open(dataFolder ?? Application.DefaultDataPath());
        if (isGame)
        {
            UpdateHealthCheck.RegisterTerminationHandlers();
        }
        // Files of an update take precedence over those that came with the program.
        UpdateSelection.Initialize(isGame);
    }

    /// <summary>Connects the parts of the program, and registers message handlers and the types and scenes that are defined in code.</summary>
    public static void ConnectParts()
    {
        (WireLog.Info, WireLog.Error) = (static line => Debug.Log(line), static line => Debug.LogError(line));
        ProxyWithLocalBypass.Use();
        LayerMask.SetLayerName(ConstLayers.UI, "UI");
        IFighterAppearance.Live = new FighterAppearance();
        IBots.Live = new Bots();
        ServerConnection.SubscribeToConnectionEvents();
        EventSystem.isGameKey = KeyMap.IsFightKey;
        ResourcesMgr.LoaderTypes =
        [
            typeof(MiscLoader), typeof(OldResLoader), typeof(ShadersLoader), typeof(WeaponsLoader), typeof(LuaScriptLoader),
            typeof(UIResourcesLoader), typeof(ConfigLoader), typeof(EffectsLoader), typeof(MapLoader), typeof(AudioLoader),
            typeof(SceneLoader), typeof(AppSettingLoader), typeof(SkinLoader), typeof(Skin3dLoader),
        ];
        ResourcesMgr.SceneLoaderTypes =
            [typeof(MapLoader), typeof(EffectsLoader), typeof(SceneLoader), typeof(WeaponsLoader), typeof(SkinLoader), typeof(Skin3dLoader)];
        foreach (var assembly in TypeAssemblies.All)
        {
            ComponentTypes.Register(assembly);
        }
        PlayerMessages.Register(MultiPlayerMgr.Messages);
        Emotes.Register(MultiPlayerMgr.Messages);
        LevelMessages.Register(MultiPlayerMgr.Messages);
        RoomMessageHandlers.Register(MultiPlayerMgr.Messages);
        CustomRoom.Register(MultiPlayerMgr.Messages);
        BlackHoles.Register(MultiPlayerMgr.Messages);
        Modes.RaceMessages.Register(MultiPlayerMgr.Messages);
        Modes.Souls.Register(MultiPlayerMgr.Messages);
        Modes.WildMeleeMgr.Register(MultiPlayerMgr.Messages);
        ChangeToBossTicker.Register(MultiPlayerMgr.Messages);
        MapObjectBoss3.Register(MultiPlayerMgr.Messages);
        Snakes.Register(MultiPlayerMgr.Messages);
        StartupScenes.Register();
        PlaygroundSceneAttribute.RegisterAll();
    }
}
