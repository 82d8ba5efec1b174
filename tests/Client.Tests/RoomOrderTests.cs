/*
 * Reads the client's source files as text and reports references from a room to one on a higher
 * floor. A file's room is the first folder of its path; RoomsIn collects the rooms its code names,
 * and FloorOf turns both into numbers to compare.
 */
using System.Text.RegularExpressions;

namespace Client.Tests;

/// <summary>The rooms of the client stand above each other, as docs/architecture.md says: each knows its floor and those below.</summary>
public sealed partial class RoomOrderTests
{
    /// <summary>
    /// The index is the floor, lowest first. Rooms on the same floor may know each other, since
    /// only a greater number is reported.
    /// </summary>
    private static readonly string[][] Floors =
    [
        ["Core", "Data"],
        ["Script"],
        ["Player", "Weapons", "MapObjects", "Maps", "Match", "Ai", "Presentation", "Hud", "Net", "Sdk"],
        ["Ui"],
        ["Modes", "MapEditor", "Community"],
        ["Bridge", "App", "Playground"],
    ];

    [Fact]
    public void NoRoomKnowsThoseAboveIt()
    {
        var root = Path.Combine(ContentFiles.FindBasePath(), "../src/Client");
        List<string> found = [];
        foreach (var file in Directory.EnumerateFiles(root, "*.cs", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(root, file).Split(Path.DirectorySeparatorChar);
            // Build output and files directly in the root belong to no room.
            if (path is not ["obj" or "bin", ..] && path.Length > 1)
            {
                // A using of Client.Ui in Hud gives 3 > 2 and is reported.
                found.AddRange(RoomsIn(File.ReadAllText(file)).Where(room => FloorOf(room) > FloorOf(path[0])).Select(room => $"{path[0]}/{path[^1]} -> {room}"));
            }
        }
        Assert.Empty(found);
    }

    /// <summary>By a using, or by a full name like Ui.UIMgr in the middle of the code.</summary>
    private static IEnumerable<string> RoomsIn(string code)
    {
        var game = typeof(Client.App.Startup).Assembly;
        var named = FullName().Matches(CommentOrText().Replace(code, ""))
            .Where(name => game.GetType($"Client.{name.Groups[1].Value}.{name.Groups[2].Value}") is not null);
        return Using().Matches(code).Concat(named).Select(static match => match.Groups[1].Value).Distinct();
    }

    private static int FloorOf(string room)
    {
        var floor = Array.FindIndex(Floors, rooms => rooms.Contains(room));
        Assert.True(floor >= 0, $"On which floor is {room}?");
        return floor;
    }

    [GeneratedRegex(@"^(?:global )?using (?:static |\w+ = )?Client\.(\w+)", RegexOptions.Multiline)]
    private static partial Regex Using();

    [GeneratedRegex(@"(?<![\w.])(?:Client\.)?([A-Z]\w+)\.([A-Z]\w+)")]
    private static partial Regex FullName();

    [GeneratedRegex(@"//.*|""(?:\\.|[^""\\\n])*""")]
    private static partial Regex CommentOrText();
}
