using System.Globalization;
using Client.Data;

namespace Client.Net;

/// <summary>A version of the game, like 1.140.7. Updates can only change the third number; for the others, the player has to install the game again.</summary>
public readonly record struct Version(int MainVersion, int SubVersion, int PatchVersion) : IComparable<Version>
{
    /// <summary>Further numbers don't count. Throws a <see cref="FormatException"/>.</summary>
    public static Version Parse(string text) =>
        TryParse(text) ?? throw new FormatException($"\"{text}\" is not a valid version.");

    public static Version? TryParse(string? text) =>
        text?.Split('.') is [var main, var sub, var patch, ..] && ParseNumber(main) is { } first && ParseNumber(sub) is { } second
            && ParseNumber(patch) is { } third
            ? new Version(first, second, third)
            : null;

    public long GetVersionLong() => MainVersion * 1_000_000_000_000L + SubVersion * 1_000_000L + PatchVersion;

    public int CompareTo(Version other) => GetVersionLong().CompareTo(other.GetVersionLong());

    /// <summary>What a client of this version has to do to get the server's; <see cref="CheckResult.DoNot"/> for nothing.</summary>
    public CheckResult Compare(Version server) =>
        CompareTo(server) >= 0 ? CheckResult.DoNot
        : server.MainVersion <= MainVersion && server.SubVersion <= SubVersion ? CheckResult.NeedHotUpdate
        : CheckResult.NeedForceUpdate;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{MainVersion}.{SubVersion}.{PatchVersion}");

    private static int? ParseNumber(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
