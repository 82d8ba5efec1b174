/*
 * Checks the architecture by searching the client's source text with regular expressions. One test
 * collects the folders that each file names and compares their layers, the other searches Net and
 * Sdk for calls of dialogs and scenes. Both need the source tree beside the content folder. The
 * loaded assemblies only help to decide whether a dotted name is a type.
 */
using System.Text.RegularExpressions;
using Client.Core;

namespace Client.Tests;

/// <summary>The layers of the client, as in docs/architecture.md: a folder may only use folders of its own layer and below.</summary>
public sealed partial class LayerTests
{
    /// <summary>
    /// Ordered from the lowest layer to the highest, so the index is the layer's number. Folders in
    /// the same row may use each other.
    /// </summary>
    private static readonly string[][] s_layers =
    [
        ["Core", "Data"],
        ["Script"],
        ["Maps"],
        ["Net", "Sdk"],
        ["Presentation"],
        ["Player", "Weapons", "MapObjects", "Multiplayer"],
        ["Match", "Cameras"],
        ["Ai", "Hud"],
        ["Ui"],
        ["Modes", "MapEditor", "Community"],
        ["Bridge", "App", "Playground"],
    ];

    [Fact]
    public void FoldersDontUseHigherLayers()
    {
        List<string> found = [];
        var files =
            from library in new[] { "Client", "Compatibility" }
            let root = Path.Combine(ContentFiles.FindBasePath(), "../src", library)
            from file in Directory.EnumerateFiles(root, "*.cs", SearchOption.AllDirectories)
            select (root, file);
        foreach (var (root, file) in files)
        {
            var path = Path.GetRelativePath(root, file).Split(Path.DirectorySeparatorChar);
            // Build output and files directly in a library's root belong to no layer.
            if (path is not ["obj" or "bin", ..] && path.Length > 1)
            {
                found.AddRange(FindUsedFolders(File.ReadAllText(file)).Where(folder => GetLayer(folder) > GetLayer(path[0]))
                    .Select(folder => $"{path[0]}/{path[^1]} -> {folder}"));
            }
        }
        Assert.Empty(found);
    }

    /// <summary>These folders raise events instead, since a network error has different consequences in a match and in a menu.</summary>
    [Fact]
    public void NetAndSdkDontOpenDialogsOrScenes()
    {
        var root = Path.Combine(ContentFiles.FindBasePath(), "../src/Client");
        Assert.DoesNotContain(
            new[] { "Net", "Sdk" }.SelectMany(folder => Directory.EnumerateFiles(Path.Combine(root, folder), "*.cs", SearchOption.AllDirectories)),
            static file => DialogOrScene().IsMatch(CommentOrText().Replace(File.ReadAllText(file), "")));
    }

    /// <summary>The folders that a file uses, in a using directive or by a full name like Ui.UIMgr.</summary>
    private static IEnumerable<string> FindUsedFolders(string code)
    {
        // Comments and texts may mention any type, so they are removed first. A name like Ui.UIMgr
        // only counts if Client.Ui.UIMgr exists; otherwise any member access with two capitalized
        // names would look like a folder.
        var named = FullName().Matches(CommentOrText().Replace(code, ""))
            .Where(name => TypeAssemblies.All.Any(assembly => assembly.GetType($"Client.{name.Groups[1].Value}.{name.Groups[2].Value}") is not null));
        return Using().Matches(code).Concat(named).Select(static match => match.Groups[1].Value).Distinct();
    }

    private static int GetLayer(string folder)
    {
        var layer = Array.FindIndex(s_layers, folders => folders.Contains(folder));
        // A new folder makes the test fail until it is given a layer, rather than going unchecked.
        Assert.True(layer >= 0, $"In which layer is {folder}?");
        return layer;
    }

    /// <summary>
    /// Multiline lets ^ match at the start of each line. Aliases and static directives count too:
    /// "using X = Client.Ui.Y" gives "Ui".
    /// </summary>
    [GeneratedRegex(@"^(?:global )?using (?:static |\w+ = )?Client\.(\w+)", RegexOptions.Multiline)]
    private static partial Regex Using();

    /// <summary>
    /// The lookbehind only allows a match at the start of a dotted name, so "a.Ui.UIMgr" gives
    /// nothing.
    /// </summary>
    [GeneratedRegex(@"(?<![\w.])(?:Client\.)?([A-Z]\w+)\.([A-Z]\w+)")]
    private static partial Regex FullName();

    [GeneratedRegex(@"\b(?:UICommonDialog|UIPopMsg|UIShowOK|SceneMgr|SceneManager)\.")]
    private static partial Regex DialogOrScene();

    /// <summary>
    /// Whichever starts first is removed as a whole: in "a//b" the quote comes before the slashes,
    /// so this is a text and not a comment.
    /// </summary>
    [GeneratedRegex(@"//.*|""(?:\\.|[^""\\\n])*""")]
    private static partial Regex CommentOrText();
}
