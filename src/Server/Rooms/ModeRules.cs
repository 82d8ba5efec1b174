namespace Server;

/// <summary>What differs from one kind of room to another.</summary>
internal sealed record ModeRules
{
    public LevelKind Levels { get; init; } = LevelKind.Normal;

    /// <summary>Otherwise anybody's machine may say that a level is decided.</summary>
    public bool OnlyHostEndsLevels { get; init; }

    public bool OnlyHostEndsMatch { get; init; }

    public bool HasOneLevel { get; init; }

    /// <summary>The server counts the time and ends the match. In a race the machines know by themselves when it is over.</summary>
    public bool HasClock { get; init; } = true;

    /// <summary>A leaver's fighter goes on as a bot of the host, and the seat stays reserved. Otherwise both are gone.</summary>
    public bool LeaversStay { get; init; }

    public bool CanJoinLate { get; init; }

    public static ModeRules Melee { get; } = new() { LeaversStay = true, CanJoinLate = true };

    public static ModeRules Race { get; } = new() { Levels = LevelKind.Race, OnlyHostEndsLevels = true, HasClock = false };

    public static ModeRules CreatedRace { get; } = Race with { LeaversStay = true, CanJoinLate = true };

    public static ModeRules Teams { get; } = new() { LeaversStay = true };

    public static ModeRules Brawl { get; } = new() { Levels = LevelKind.Brawl, HasOneLevel = true, OnlyHostEndsMatch = true };

    public static ModeRules Duel { get; } = Brawl with { Levels = LevelKind.Duel };

    public static ModeRules? Of(BattleEntryMode mode) => mode switch
    {
        BattleEntryMode.T1Melee or BattleEntryMode.CreateRoom => Melee,
        BattleEntryMode.T1Parkour => Race,
        BattleEntryMode.T2V2 => Teams,
        BattleEntryMode.T1WildMelee => Brawl,
        BattleEntryMode.T1MeleePK => Duel,
        _ => null,
    };
}
