namespace Server;

/// <summary>How a player wants to be seen. Sent over the network and saved in the database in this form.</summary>
internal sealed record Profile
{
    public const int MaxSkins = 60;
    private const int MaxSkinIdLength = 16;
    private const int MaxSlot = 20;

    public string Name { get; init; } = "";

    /// <summary>A second name for matches, passed on to scripts; empty if it is the same.</summary>
    public string BattleName { get; init; } = "";

    /// <summary>The number of the portrait.</summary>
    public int Head { get; init; }

    public int Sex { get; init; }

    public byte Color { get; init; }

    /// <summary>The parts of the worn items, one for each place that an item covers.</summary>
    public IReadOnlyList<Skin> Skins { get; init; } = [];

    /// <summary>The ids of the worn items. Other clients need them for headgear, and because the costumes of special levels don't fit over a suit.</summary>
    public IReadOnlyList<int> Skins3d { get; init; } = [];

    /// <summary>Applies the changes, as far as they are valid.</summary>
    public Profile WithChanges(ProfileChanges changes, TextFilter textFilter) => this with
    {
        Name = textFilter.Clean(changes.Name, TextFilter.MaxNameLength) is { Length: > 0 } name ? name : Name,
        BattleName = changes.BattleName is { } battleName ? textFilter.Clean(battleName, TextFilter.MaxNameLength) : BattleName,
        Head = Math.Clamp(changes.Head ?? Head, 0, 9999),
        Sex = Math.Clamp(changes.Sex ?? Sex, 0, 2),
        Color = (byte)Math.Clamp(changes.Color ?? Color, 0, 255),
        Skins = changes.Skins is { } skins ? [.. skins.Where(static skin => skin is not null && IsValidSkin(skin.Type, skin.Id)).Take(MaxSkins)] : Skins,
        Skins3d = changes.Skins3d is { } ids ? [.. ids.Where(static id => id > 0).Take(MaxSkins)] : Skins3d,
    };

    // Other clients load files that are named after the id.
    public static bool IsValidSkin(int slot, string? id) => slot is >= 1 and <= MaxSlot
        && id is { Length: > 0 and <= MaxSkinIdLength } && id.All(static character => char.IsAsciiLetterOrDigit(character) || character == '_');
}

/// <param name="Type">The slot, such as a body part.</param>
internal sealed record Skin(int Type, string Id);

/// <summary>Changes to a profile; null keeps a value.</summary>
internal sealed record ProfileChanges(
    string? Name, string? BattleName, int? Head, int? Sex, int? Color, IReadOnlyList<Skin>? Skins, IReadOnlyList<int>? Skins3d);
