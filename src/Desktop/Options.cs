/*
 * Turns the command line into an immutable record that the rest of the program only reads. Parse
 * goes through the arguments from left to right, and each option replaces the record by a copy
 * with one property changed, so the last value wins if an option is repeated. Small helpers
 * convert and check single values and throw a FormatException with a message for the user, which
 * Program prints before it exits with 2. Whether a level and a mode exist and fit together is
 * checked later, by MatchArguments.
 */
using System.Globalization;
using System.Net;
using Wire;

/// <summary>The options of the command line.</summary>
internal sealed record Options
{
    /// <summary>
    /// Parse doesn't read this text: a new option needs a case in its switch and a line here.
    /// </summary>
    private const string GameHelp = """
        ./play [options]
          --scene NAME        start in this scene (--scenes lists them)
          --level N           start in this level
          --mode N            play there by the rules of this mode (1 last one standing, 2 race, 4 two by two, 5 brawl, 6 duel)
          --watch             only bots play there
          --seed N            the same seed and input give the same game
          --headless          no window; runs as fast as it can
          --seconds S         quit after S seconds of game time
          --screenshot FILE   save a screenshot at the end
          --shots 1,2.5,4     save screenshots at these seconds; FILE gets a number
          --input FILE        play input from a file: "TIME key NAME down|up", "TIME mouse X Y down|up|move" (pixels from the lower left)
          --strict            exit with 1 if anything logged an error
          --size WxH          size of the window
          --server ADDRESS    connect to this server; "none" stays offline
          --room IP:PORT/NAME join this room, for tests; PORT is the server's port plus one
          --stutter           print frames that took longer than 30 ms, and their share of JIT compilation and garbage collection
          --pack-scripts DIR  write the scripts there in the format of packaged builds
          --serve             run only a server for friends: ./serve --help lists its options
        """;

    private const string ServerHelp = """
        ./serve [options]: a server for friends; prints the address that they enter
          --port N            use port N and the five after it, and no others; 0 for any free ports
          --players           list all accounts and their maps
          --remove-player N   delete the account with this number and all its maps, also while the server runs
          --open-rooms        create any room that a game on this machine asks for, for tests
        """;

    private const string CommonHelp = """
          --data DIR          store all files there
          --line 100,30,5     simulate a bad connection: milliseconds of delay and jitter, percent of packet loss
        """;

    /// <summary>
    /// The highest first port that leaves room for the five after it: 65530, since 65530 + 5 =
    /// 65535 is the last port there is.
    /// </summary>
    private const int MaxPort = ushort.MaxValue - 5;

    public string? Scene { get; init; }
    /// <summary>
    /// MatchArguments looks up only levels above 0. If just a mode is given, Session passes level 0
    /// on.
    /// </summary>
    public int? Level { get; init; }
    public int? Mode { get; init; }
    public bool Watch { get; init; }
    /// <summary>
    /// If null, Session draws a random seed. A given seed also makes it clear the recent levels, so
    /// that earlier runs don't influence the game.
    /// </summary>
    public int? Seed { get; init; }
    public bool Headless { get; init; }
    /// <summary>
    /// If null, the run ends at the last screenshot time, or has no time limit if there are no such
    /// times.
    /// </summary>
    public double? Seconds { get; init; }
    /// <summary>
    /// With screenshot times this is a pattern: the number goes before the extension, so a.png
    /// becomes a-1.png, a-2.png and so on.
    /// </summary>
    public string? Screenshot { get; init; }

    /// <summary>When to save screenshots, in seconds since the start.</summary>
    public double[] ScreenshotTimes { get; init; } = [];

    public string? Input { get; init; }
    public string? Data { get; init; }
    public string? PackScripts { get; init; }
    public bool Serve { get; init; }
    public bool ListPlayers { get; init; }
    public long? RemovePlayer { get; init; }
    public int? Port { get; init; }
    /// <summary>
    /// If null, a game with a window may find or start a local server, while a headless one stays
    /// offline as with "none".
    /// </summary>
    public string? Server { get; init; }
    public bool AllowsJoiningWithoutReservation { get; init; }
    /// <summary>
    /// Session prefers a scene to a room, and a room to a level; a mode also applies to the room.
    /// </summary>
    public (IPEndPoint Server, string Name)? Room { get; init; }

    /// <summary>The bad connection to simulate.</summary>
    public NetworkConditions SimulatedConditions { get; init; }

    public bool Strict { get; init; }
    public bool Stutter { get; init; }
    /// <summary>
    /// Null means a window of 1280 by 720 that may be fitted to the desktop; a given size isn't
    /// fitted.
    /// </summary>
    public (int Width, int Height)? Size { get; init; }
    public bool ListScenes { get; init; }
    public bool ShowHelp { get; init; }

    /// <summary>
    /// Evaluated after all arguments are parsed, so --help shows the server's text whether --serve
    /// comes before or after it.
    /// </summary>
    public string Help => $"{(Serve ? ServerHelp : GameHelp)}\n{CommonHelp}";

    /// <summary>
    /// Program refuses to go on with these commands if the storage is only temporary.
    /// </summary>
    public bool UsesServerData => Serve || ListPlayers || RemovePlayer is not null;

    /// <summary>Whether the game itself is to run.</summary>
    public bool RunsGame => this is { UsesServerData: false, PackScripts: null };

    /// <summary>Throws a <see cref="FormatException"/> whose message is for the user.</summary>
    public static Options Parse(IEnumerable<string> arguments)
    {
        var options = new Options();
        // A queue lets an option take its value out of the sequence: for "--level 3 --watch" the
        // first round removes two arguments, and the second starts at --watch.
        var remaining = new Queue<string>(arguments);
        while (remaining.TryDequeue(out var name))
        {
            // Takes the next argument whatever it looks like: "--scene --watch" asks for a scene
            // named "--watch". Only the end of the arguments counts as a missing value.
            string Next() => remaining.TryDequeue(out var value) ? value : throw new FormatException($"{name} needs a value.");
            options = name switch
            {
                "--scene" => options with { Scene = Next() },
                "--level" => options with { Level = ParseInt(name, Next()) },
                "--mode" => options with { Mode = ParseInt(name, Next()) },
                "--watch" => options with { Watch = true },
                "--seed" => options with { Seed = ParseInt(name, Next()) },
                "--headless" => options with { Headless = true },
                "--seconds" => options with { Seconds = ParseSeconds(name, Next()) },
                "--screenshot" => options with { Screenshot = Next() },
                "--shots" => options with { ScreenshotTimes = [.. Next().Split(',').Select(time => ParseSeconds(name, time)).Order()] },
                "--input" => options with { Input = Next() },
                "--data" => options with { Data = Next() },
                "--pack-scripts" => options with { PackScripts = Next() },
                "--serve" => options with { Serve = true },
                "--players" => options with { ListPlayers = true },
                "--remove-player" => options with { RemovePlayer = ParseInt(name, Next()) },
                "--port" => options with { Port = ValidatePort(ParseInt(name, Next())) },
                "--server" => options with { Server = Next() },
                "--open-rooms" => options with { AllowsJoiningWithoutReservation = true },
                "--room" => options with { Room = ParseRoom(Next()) },
                "--line" => options with { SimulatedConditions = NetworkConditions.Parse(Next()) },
                "--stutter" => options with { Stutter = true },
                "--strict" => options with { Strict = true },
                "--size" => ParseSize(options, Next()),
                "--scenes" => options with { ListScenes = true },
                "--help" or "-h" => options with { ShowHelp = true },
                _ => throw new FormatException($"There is no option {name}; see --help."),
            };
        }
        // Checked after the loop, so that the two options can come in either order.
        // ScreenshotSchedule relies on it: it uses the file name without a null check when there
        // are times.
        return options.ScreenshotTimes.Length > 0 && options.Screenshot is null ? throw new FormatException("--shots needs --screenshot FILE.") : options;
    }

    /// <summary>
    /// Sizes out of range are clamped, not refused: 100x5000 becomes 160x4320. Text without exactly
    /// one x is an error.
    /// </summary>
    private static Options ParseSize(Options options, string text)
    {
        var parts = text.Split('x');
        return parts.Length == 2
            ? options with { Size = (Math.Clamp(ParseInt("--size", parts[0]), 160, 7680), Math.Clamp(ParseInt("--size", parts[1]), 90, 4320)) }
            : throw new FormatException("--size needs a value like 1280x720.");
    }

    /// <summary>
    /// Splits at the first slash only, so the name may contain more of them. An address without a
    /// port parses with port 0, which is why 0 is refused here.
    /// </summary>
    private static (IPEndPoint Server, string Name) ParseRoom(string text) =>
        text.Split('/', 2) is [var server, not "" and var name] && IPEndPoint.TryParse(server, out var address) && address.Port > 0
            ? (address, name)
            : throw new FormatException("--room needs a value like 127.0.0.1:8111/test.");

    /// <summary>
    /// 0 passes, as it asks for any free ports. 65530 is the last number accepted.
    /// </summary>
    private static int ValidatePort(int first) =>
        first is >= 0 and <= MaxPort ? first : throw new FormatException($"--port needs a number up to {MaxPort}: the server has five more ports after it.");

    /// <summary>
    /// Numbers too large for an int fail like text that isn't a number, with the same message.
    /// </summary>
    private static int ParseInt(string name, string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
            ? value : throw new FormatException($"{name}: \"{text}\" is not a whole number.");

    /// <summary>
    /// The decimal separator is a point on every system. NaN fails the comparison with 0, and
    /// infinity needs the check of its own; 0 is allowed.
    /// </summary>
    private static double ParseSeconds(string name, string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && value >= 0 && double.IsFinite(value)
            ? value
            : throw new FormatException($"{name}: \"{text}\" is not a valid number of seconds.");
}
