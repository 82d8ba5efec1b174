using System.Net;

namespace Server;

/// <summary>How a server is to be. A port of 0 means a free one; so does one that is taken, unless somebody has asked for it.</summary>
public sealed record ServerOptions
{
    /// <summary>Where it can be reached: this machine alone, or <see cref="IPAddress.Any"/> for a local network.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    public int WebPort { get; init; } = 8110;

    /// <summary>For streams and datagrams alike.</summary>
    public int BattlePort { get; init; } = 8111;

    public int GatewayPort { get; init; } = 8112;

    public int ChatPort { get; init; } = 8113;

    public int PluginPort { get; init; } = 8114;

    public int PluginLogPort { get; init; } = 8115;

    /// <summary>Somebody has asked for these ports and no others: friends and firewalls know them.</summary>
    public bool HasFixedPorts { get; init; }

    /// <summary>What lasts lies here. Without it, nothing lasts.</summary>
    public string? DataFolder { get; init; }

    /// <summary>The plug-in that players' machines get from here, unless the operator has another.</summary>
    public string? PluginFolder { get; init; }

    /// <summary>What can be played; the game knows it, the server only counts.</summary>
    public IReadOnlyList<ServerLevel> Levels { get; init; } = [];

    /// <summary>Documents of maps that come with the game, each with an id of its own: no gallery begins empty.</summary>
    public IReadOnlyList<string> OfficialMaps { get; init; } = [];

    /// <summary>Whether players' machines can build a map from a text; the game knows it. May be asked on any thread.</summary>
    public Func<string, bool> IsMap { get; init; } = static _ => true;

    /// <summary>What bots are called.</summary>
    public IReadOnlyList<string> BotNames { get; init; } = [];

    /// <summary>How many ways of playing the game has for bots.</summary>
    public int BotKinds { get; init; } = 1;

    /// <summary>Words that others don't get to read, one a line. The operator's "words.txt" adds to them.</summary>
    public string Words { get; init; } = "";

    /// <summary>A bad line to try the game on.</summary>
    public NetworkConditions Conditions { get; init; }

    /// <summary>It goes when another server on this machine wants its ports, as one for friends does.</summary>
    public bool MakesWay { get; init; }

    /// <summary>For developers: who asks for a room that nobody has reserved gets one. Only for players on this machine.</summary>
    public bool HasOpenRooms { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>All doors one after the other from this port on, as by default, so that players find a server again that was restarted. 0 for free ones.</summary>
    public ServerOptions From(int port)
    {
        int Door(int number) => port == 0 ? 0 : port + number;
        return this with
        {
            HasFixedPorts = true,
            WebPort = port, BattlePort = Door(1), GatewayPort = Door(2), ChatPort = Door(3), PluginPort = Door(4), PluginLogPort = Door(5),
        };
    }
}

public enum LevelKind
{
    Normal,
    Race,

    /// <summary>Fallen players come back until they have no hearts left.</summary>
    Brawl,

    /// <summary>The same for two.</summary>
    Duel,

    /// <summary>The last one of a match, where one of the players becomes the boss.</summary>
    PlayerBoss,

    /// <summary>The last one of a match, where the players fight a machine.</summary>
    MachineBoss,

    /// <summary>The empty level in which players' maps are built.</summary>
    ForUserMaps,
}

/// <summary>A level of the game, by its number in the scene table.</summary>
/// <param name="PlacedWeapons">What lies in it from the start.</param>
public sealed record ServerLevel(int Index, LevelKind Kind = LevelKind.Normal, IReadOnlyList<PlacedWeapon>? PlacedWeapons = null)
{
    public bool HasBoss => Kind is LevelKind.PlayerBoss or LevelKind.MachineBoss;
}

/// <param name="ObjectId">Its number among the things of the level.</param>
public readonly record struct PlacedWeapon(int ObjectId, short Weapon);
