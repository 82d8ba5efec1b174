using System.Security.Cryptography;
using System.Text;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>
/// A digest of the files that decide how a fight goes. Each game simulates the fight with its own, so two players see the same one only if their digests are
/// equal. Sounds, texts and pictures don't count.
/// </summary>
internal static class FightDigest
{
    private static readonly (string Folder, string Ending)[] s_files =
    [
        ("levels", ".json"), ("Map/Templates", "Level.template"), ("Map/Templates/MapObject", ".template"), ("Weapons", ".template"),
        ("Misc/Game/Character", ".template"), ("oldres/Templates/Game", ".template"),
        ("Config", "Scene.asset"), ("Config", "General.asset"), ("Config", "Shield.asset"), ("Config", "Boss.asset"),
    ];

    private static Task<string> s_work = Task.FromResult("");

    /// <summary>Empty if the files can't be read.</summary>
    public static string Current => s_work.Result;

    /// <summary>Called when the game has chosen between the files of an update and its own.</summary>
    public static void Update() => s_work = Task.Run(static () =>
    {
        var digest = "";
        LocalStorageBase.Try(() => digest = Compute());
        return digest;
    });

    private static string Compute()
    {
        var files = s_files.SelectMany(static kind => ContentFiles.List(kind.Folder, kind.Ending))
            .Select(static file => $"{file} {MD5Code.GetMD5HashFromFile(ContentFiles.Find(file) ?? "")}\n");
        return Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(string.Concat(files))));
    }
}
