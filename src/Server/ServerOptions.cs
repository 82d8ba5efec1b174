using System.Net;

namespace Server;

/// <summary>The settings of a server. Port 0 means a free one, which is also used if a port is taken, unless <see cref="HasFixedPorts"/>.</summary>
public sealed record ServerOptions
{
    /// <summary>Where clients can reach the server: only on this computer, or with <see cref="IPAddress.Any"/> also in the local network.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    public int WebPort { get; init; } = 8110;

    /// <summary>For TCP and UDP.</summary>
    public int BattlePort { get; init; } = 8111;

    public int GatewayPort { get; init; } = 8112;

    public int ChatPort { get; init; } = 8113;

    public int PluginPort { get; init; } = 8114;

    public int PluginLogPort { get; init; } = 8115;

    /// <summary>The ports above were explicitly requested, since friends and firewalls know them: the server takes no others.</summary>
    public bool HasFixedPorts { get; init; }

    /// <summary>The folder for persistent data. Without it everything is kept in memory.</summary>
    public string? DataFolder { get; init; }

    /// <summary>The folder of the plug-in that clients download from here, unless the operator has provided another.</summary>
    public string? PluginFolder { get; init; }

    /// <summary>All levels, as described by the game: the server itself knows nothing of their content.</summary>
    public IReadOnlyList<ServerLevel> Levels { get; init; } = [];

    /// <summary>Documents of the maps that come with the game, each with its own id, so that no gallery is empty at first.</summary>
    public IReadOnlyList<string> OfficialMaps { get; init; } = [];

    /// <summary>Whether clients can load a map from its text; provided by the game. May be called on any thread.</summary>
    public Func<string, bool> IsValidMap { get; init; } = static _ => true;

    /// <summary>The names of bots.</summary>
    public IReadOnlyList<string> BotNames { get; init; } = [];

    /// <summary>The number of configurations that the game has for bots.</summary>
    public int BotKindCount { get; init; } = 1;

    /// <summary>Words that are masked in players' texts, one a line. The operator's "words.txt" adds to them.</summary>
    public string MaskedWords { get; init; } = "";

    /// <summary>Simulates a bad connection, for testing.</summary>
    public NetworkConditions SimulatedConditions { get; init; }

    /// <summary>The server closes when another one on this computer needs its ports, such as a server for friends.</summary>
    public bool IsReplaceable { get; init; }

    /// <summary>For developers: clients on this computer can join rooms without a reserved seat. If such a room doesn't exist, it is created.</summary>
    public bool AllowsJoiningWithoutReservation { get; init; }

    /// <summary>Receives a line for each login, room, match, refusal and the like, on any thread. It mustn't wait.</summary>
    public Action<string>? Log { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Uses only this port and the next five, so that players find a restarted server again. With 0 it uses free ones.</summary>
    public ServerOptions WithPortsFrom(int port)
    {
        int GetPort(int offset) => port == 0 ? 0 : port + offset;
        return this with
        {
            HasFixedPorts = true,
            WebPort = port,
            BattlePort = GetPort(1),
            GatewayPort = GetPort(2),
            ChatPort = GetPort(3),
            PluginPort = GetPort(4),
            PluginLogPort = GetPort(5),
        };
    }
}

public enum LevelKind
{
    Normal,
    Race,

    /// <summary>Players come back after they die, until they have no hearts left.</summary>
    Brawl,

    /// <summary>Like <see cref="Brawl"/>, but for two.</summary>
    Duel,

    /// <summary>The last level of a match, where one of the players becomes the boss.</summary>
    PlayerBoss,

    /// <summary>The last level of a match, where the players fight a machine.</summary>
    MachineBoss,

    /// <summary>An empty level into which players' maps are loaded.</summary>
    ForUserMaps,
}

/// <summary>A level of the game, by its number in the scene table.</summary>
/// <param name="PlacedWeapons">The weapons that lie in it from the start.</param>
public sealed record ServerLevel(int Index, LevelKind Kind = LevelKind.Normal, IReadOnlyList<PlacedWeapon>? PlacedWeapons = null)
{
    public bool HasBoss => Kind is LevelKind.PlayerBoss or LevelKind.MachineBoss;
}

/// <param name="ObjectId">The weapon's id among the objects of the level.</param>
public readonly record struct PlacedWeapon(int ObjectId, short Weapon);
