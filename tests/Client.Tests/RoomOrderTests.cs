using System.Text.RegularExpressions;

namespace Client.Tests;

/// <summary>The rooms of the client stand above each other, as docs/architecture.md says: each knows its floor and those below.</summary>
public sealed partial class RoomOrderTests
{
    private static readonly string[][] Floors =
    [
        ["Core", "Data"],
        ["Scenes", "Script"],
        ["Player", "Weapons", "MapObjects", "Maps", "Match", "Ai", "Presentation", "Hud", "Net", "Sdk"],
        ["Ui"],
        ["Modes", "MapEditor", "Community"],
        ["Bridge", "App", "Playground"],
    ];

    /// <summary>Known ways up the stairs. None is to be added.</summary>
    private static readonly string[] Exceptions =
    [
        "Core/GameObjectSingleton.cs -> Match",
        "Data/ConfigAI.cs -> Ai",
        "Data/LocalStorageMgr.cs -> Maps",
        "Data/Settings.cs -> Player",
        "Data/Settings.cs -> Presentation",
        "Data/StaticData.Player.cs -> Match",
        "Data/StaticData.Player.cs -> Player",
        "Data/StaticData.cs -> Scenes",
        "Hud/BattleControls.cs -> Ui",
        "Hud/UICountDown.cs -> Ui",
        "Hud/UIHeadIcon.cs -> Ui",
        "Hud/UIOfflineModeBattle.cs -> Modes",
        "MapObjects/SceneLevelInfo.cs -> App",
        "Match/LevelSequence.cs -> Ui",
        "Modes/SceneGameLogin.cs -> App",
        "Net/GatewayServer.cs -> App",
        "Player/AutoCreatePlayer.cs -> App",
        "Script/ScriptBinder.cs -> Ui",
        "Script/ScriptClient.cs -> Maps",
    ];

    [Fact]
    public void NoRoomKnowsThoseAboveIt()
    {
        var root = Path.Combine(ContentFiles.FindBasePath(), "../src/Client");
        List<string> found = [];
        foreach (var file in Directory.EnumerateFiles(root, "*.cs", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(root, file).Split(Path.DirectorySeparatorChar);
            if (path is not ["obj" or "bin", ..] && path.Length > 1)
            {
                found.AddRange(Using().Matches(File.ReadAllText(file)).Select(static use => use.Groups[1].Value).Distinct()
                    .Where(room => FloorOf(room) > FloorOf(path[0])).Select(room => $"{path[0]}/{path[^1]} -> {room}"));
            }
        }
        Assert.Equal(Exceptions.Order(), found.Order());
    }

    private static int FloorOf(string room)
    {
        var floor = Array.FindIndex(Floors, rooms => rooms.Contains(room));
        Assert.True(floor >= 0, $"On which floor is {room}?");
        return floor;
    }

    [GeneratedRegex(@"^using Client\.(\w+)", RegexOptions.Multiline)]
    private static partial Regex Using();
}
