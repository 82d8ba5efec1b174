using System.Text.RegularExpressions;

namespace Client.Tests.Script;

/// <summary>Checks that docs/events.md lists the events that the game's code sends to scripts.</summary>
public sealed partial class EventDocumentationTests
{
    [Fact]
    public void AllEventsAreDocumented()
    {
        var root = Path.Combine(ContentFiles.FindBasePath(), "..");
        var table = File.ReadAllText(Path.Combine(root, "docs/events.md"));
        var files = new[] { "Client", "Compatibility" }.SelectMany(library =>
            Directory.EnumerateFiles(Path.Combine(root, "src", library), "*.cs", SearchOption.AllDirectories));
        var sent = files.SelectMany(static file => EventPattern().Matches(File.ReadAllText(file))).Select(static call => call.Groups["name"].Value).Distinct();
        Assert.Equal([], sent.Where(name => !table.Contains(name)));
    }

    /// <summary>
    /// A call that sends an event, with its name or, for FireLua, its group and name. Many classes have a method of their own for all their events.
    /// </summary>
    [GeneratedRegex("""\b(?:FireLua\("(?<name>\w+", "\w+")|(?:Fire\w*|Notify\w*|Tell\w*|fire2Lua|PointTo|CallGlobalFunction|CallScript)\("(?<name>\w+"))[,)]""")]
    private static partial Regex EventPattern();
}
