using Client.Data;
using Server;

namespace Tournament;

/// <summary>Gives the gallery's maps numbers, as if they were levels of the game.</summary>
public static class GalleryLevels
{
    public const int First = 101;

    private const string Table = "Config/ConfigScene.asset";

    public static string[] Files { get; } = [.. Directory.GetFiles(Path.Combine(ContentFiles.FindBasePath(), "gallery")).Select(Path.GetFileNameWithoutExtension).OfType<string>().Order(StringComparer.Ordinal)];

    public static string NameOf(int level) => Files.ElementAtOrDefault(level - First) ?? $"{level}";

    /// <summary>Writes a level table with the gallery's maps into the player's data folder, as an update would.</summary>
    public static void Add()
    {
        var path = Path.Combine(ResourceLoaderBase.PatchedAssetsPath, Table);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, ContentFiles.ReadText(Table)!.TrimEnd() + string.Concat(Files.Select(static (name, i) => $"""

              -
                index: {First + i}
                name: Gallery_{name}
                map: gallery/{name}.json
                kind: {(ContentFiles.ReadText($"gallery/{name}.json")!.Contains("\"MapInfoMode\": 1") ? LevelKind.Race : LevelKind.Normal)}
            """)) + "\n");
    }
}
