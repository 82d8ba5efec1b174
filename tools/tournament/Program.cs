using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using Client.App;
using Client.Data;
using Server;
using Tournament;

// Bots play every level many times, as many at once as there are processors: dotnet run -c Release --project tools/tournament [levels] [rounds] [bots]
// With "gallery" for the levels, they play the maps of the gallery, which are numbered from 101 on in the order of their files.
// Or an idle player takes the place of one bot and dies after three seconds, and the report says how long the others take to end the level:
// ... waits [levels] [rounds]
// Or they play whole matches: ... matches 2,5,6 [rounds], by the numbers of BattleEntryMode.
// Or several processes play one match of such a mode through a server, and report its ranking: ... peers 2 [seconds until the first one leaves].
// Or one process simulates hours of play, or many restarts, and reports its use of resources: ... evening [hours], ... restarts [times].
// Or a client plays on a server for some minutes: ... friend 127.0.0.1 60 100,30,5. Start several, so that they meet. The last numbers are optional and
// make the connection bad: delay and jitter in milliseconds, lost messages in percent.

// In most fights a black hole opens before this limit.
const float MaxLevelSeconds = 150;
const float MaxMatchSeconds = 1200;
const float EliminateAfter = 3;

// Fighters who are out so soon have hardly played.
const float EarlyDeathSeconds = 2;

// Players don't like to watch for longer.
const float LongWaitSeconds = 20;
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["play", var levels, var firstSeed, var lastSeed, var fighters, .. var elimination])
{
    Play(levels, int.Parse(firstSeed), int.Parse(lastSeed), int.Parse(fighters), elimination is [] ? float.PositiveInfinity : EliminateAfter);
    return;
}
if (args is ["evening" or "restarts" or "friend", ..])
{
    var output = Console.Out;
    Console.SetOut(TextWriter.Null);
    Startup.Prepare(Directory.CreateTempSubdirectory("tournament-").FullName);
    var reports = args switch
    {
        ["friend", var address, .. var rest] =>
            OnlineSoakTest.Play(address, rest.Length > 0 ? float.Parse(rest[0]) : 60, rest.Length > 1 ? Wire.NetworkConditions.Parse(rest[1]) : default),
        ["evening", ..] => SoakTest.Play(args.Length > 1 ? float.Parse(args[1]) : 10),
        _ => SoakTest.Restart(args.Length > 1 ? int.Parse(args[1]) : 200),
    };
    foreach (var line in reports)
    {
        output.WriteLine(line);
        output.Flush();
    }
    return;
}
if (args is ["peers", var entryMode, ..])
{
    Startup.Prepare(Directory.CreateTempSubdirectory("tournament-").FullName);
    foreach (var report in NetworkMatchTest.Play((Wire.BattleEntryMode)int.Parse(entryMode), args.Length > 2 ? float.Parse(args[2]) : 0,
        static arguments => Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true })!))
    {
        Console.WriteLine(report);
    }
    return;
}
if (args is ["peer", var peerMode, var port, var room, var token, var uuid, var people, var botCount, var leaveAfter, var conditions])
{
    var output = Console.Out;
    Console.SetOut(TextWriter.Null);
    Startup.Prepare(Directory.CreateTempSubdirectory("tournament-").FullName);
    output.WriteLine(NetworkMatchTest.RunPlayer((Wire.BattleEntryMode)int.Parse(peerMode), int.Parse(port), room, int.Parse(token), long.Parse(uuid),
        int.Parse(people), int.Parse(botCount), float.Parse(leaveAfter), conditions));
    return;
}
if (args is ["match", var modes, var firstMatch, var lastMatch])
{
    PlayMatches(modes, int.Parse(firstMatch), int.Parse(lastMatch));
    return;
}
if (args is ["matches", var chosen, ..])
{
    foreach (var mode in RunAll<MatchReport>(args.Length > 2 ? int.Parse(args[2]) : 50, "match", chosen).GroupBy(report => report.Mode))
    {
        ReportMatches(mode.Key, [.. mode]);
    }
    return;
}
if (args is ["waits", ..])
{
    var which = args.Length > 1 && args[1] != "all" ? args[1] : string.Join(',', AllLevels(LevelKind.Normal));
    var all = RunAll<LevelResult>(args.Length > 2 ? int.Parse(args[2]) : 24, "play", which, "4", "eliminate");
    foreach (var level in all.GroupBy(result => result.Level).OrderBy(level => level.Key))
    {
        ReportWaits($"level {level.Key}", [.. level]);
    }
    ReportWaits("all", all);
    return;
}
var wanted = args switch
{
    ["gallery", ..] => string.Join(',', GalleryLevels.Files.Select(static (_, i) => GalleryLevels.First + i)),
    [not "all", ..] => args[0],
    _ => string.Join(',', AllLevels()),
};
var rounds = args.Length > 1 ? int.Parse(args[1]) : 100;
var bots = args.Length > 2 ? args[2] : "2";
foreach (var level in RunAll<LevelResult>(rounds, "play", wanted, bots).GroupBy(result => result.Level).OrderBy(level => level.Key))
{
    ReportLevel(level.Key, int.Parse(bots), [.. level]);
}

static IEnumerable<int> AllLevels(LevelKind? kind = null)
{
    var table = new ConfigScene();
    TextRecord.Parse("ConfigScene", File.ReadAllText(Path.Combine(ContentFiles.FindBasePath(), "Config/ConfigScene.asset")), table);
    return table.Levels.Where(scene => kind is null || scene.kind == kind).Select(scene => scene.index);
}

static void Play(string levels, int firstSeed, int lastSeed, int bots, float eliminateAfter)
{
    var output = Console.Out;
    Console.SetOut(TextWriter.Null);
    Startup.Prepare(Directory.CreateTempSubdirectory("tournament-").FullName);
    GalleryLevels.Add();
    for (var seed = firstSeed; seed <= lastSeed; seed++)
    {
        foreach (var level in levels.Split(','))
        {
            using var playthrough = new LevelPlaythrough(int.Parse(level), seed, bots, eliminateAfter);
            output.WriteLine(JsonSerializer.Serialize(playthrough.Play(MaxLevelSeconds)));
            output.Flush();
        }
    }
}

static void PlayMatches(string modes, int firstSeed, int lastSeed)
{
    var output = Console.Out;
    Console.SetOut(TextWriter.Null);
    Startup.Prepare(Directory.CreateTempSubdirectory("tournament-").FullName);
    for (var seed = firstSeed; seed <= lastSeed; seed++)
    {
        foreach (var mode in modes.Split(','))
        {
            output.WriteLine(JsonSerializer.Serialize(FullMatch.Play((Wire.BattleEntryMode)int.Parse(mode), seed, MaxMatchSeconds)));
            output.Flush();
        }
    }
}

// Each process plays a part of the rounds: its first and last seed follow the selection.
static List<T> RunAll<T>(int rounds, string command, string selection, params string[] more)
{
    var processes = Math.Min(Environment.ProcessorCount, rounds);
    return [.. Enumerable.Range(0, processes).AsParallel().WithDegreeOfParallelism(processes)
        .SelectMany(i => Run<T>([command, selection, $"{i * rounds / processes + 1}", $"{(i + 1) * rounds / processes}", .. more]))];
}

static List<T> Run<T>(params string[] arguments)
{
    using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true })!;
    var reports = new List<T>();
    while (process.StandardOutput.ReadLine() is { } line)
    {
        reports.Add(JsonSerializer.Deserialize<T>(line)!);
    }
    return reports;
}

static void ReportMatches(int mode, List<MatchReport> reports) => Console.WriteLine(
    $"mode {mode}: {Share(reports.Count(report => report.IsFinished), reports.Count)} ended, {reports.Min(report => report.Seconds):0} to {reports.Max(report => report.Seconds):0} s, errors {reports.Sum(report => report.Errors)} (seeds {string.Join(" ", reports.Where(report => report.Errors > 0).Select(report => report.Seed).Take(12))}); "
    + $"each {reports.Average(report => report.Levels):0.0} levels, {reports.Average(report => report.Deaths):0.0} deaths, {reports.Average(report => report.Arrivals):0.0} arrivals at the finish; "
    + $"without an end: {string.Join(' ', reports.Where(report => !report.IsFinished).Select(report => report.Seed).Take(12))}");

static void ReportWaits(string where, List<LevelResult> results)
{
    var waits = results.Select(static result => result.Seconds - EliminateAfter).Order().ToList();
    var deaths = results.SelectMany(static result => result.Deaths).ToList();
    Console.WriteLine($"{where}: {waits.Average():0.0} s on average, half of them below {waits[waits.Count / 2]:0.0} s, longest {waits[^1]:0.0} s, {waits.Count(static wait => wait > LongWaitSeconds)} of {waits.Count} above {LongWaitSeconds:0} s; "
        + string.Join(
            ", ", Enum.GetValues<DeathCause>().Select(deathCause => $"{deathCause} {Share(deaths.Count(death => death.Cause == deathCause), deaths.Count)}"))
        + $"; errors {results.Sum(static result => result.Errors)}");
}

static void ReportLevel(int level, int fighters, List<LevelResult> results)
{
    var deaths = results.SelectMany(result => result.Deaths).ToList();
    var stuckReports = results.SelectMany(result => result.StuckReports).ToList();
    Console.WriteLine($"level {GalleryLevels.NameOf(level)}: {Share(results.Count(result => result.IsFinished), results.Count)} ended, {results.Average(result => result.Seconds):0} s, errors {results.Sum(result => result.Errors)} (seeds {string.Join(" ", results.Where(result => result.Errors > 0).Select(result => result.Seed).Take(12))}); "
        + string.Join(
            ", ", Enum.GetValues<DeathCause>().Select(deathCause => $"{deathCause} {Share(deaths.Count(death => death.Cause == deathCause), deaths.Count)}"))
        + $"; stuck {stuckReports.Count}, longest {stuckReports.Select(stuckReport => stuckReport.Seconds).DefaultIfEmpty().Max():0} s");
    var (startPositions, won, arrivals) = (Enumerable.Range(1, fighters), results.Count(static result => result.Winner > 0),
        results.SelectMany(static result => result.Arrivals).ToLookup(static arrival => arrival.StartPosition));
    Console.WriteLine($"  won from the start positions {string.Join(", ", startPositions.Select(position => Share(results.Count(result => result.Winner == position), won)))} of {won}; "
        + (arrivals.Count == 0 ? $"somebody out within {EarlyDeathSeconds:0} s in {Share(results.Count(static result => result.Deaths.Exists(static death => death.Seconds < EarlyDeathSeconds)), results.Count)}"
            : $"arrived after {string.Join(", ", startPositions.Select(position => $"{arrivals[position].Select(static arrival => arrival.Seconds).DefaultIfEmpty().Average():0.0}"))} s"));
    var stuckPositions = stuckReports.GroupBy(stuckReport => (Z: MathF.Round(stuckReport.Z / 2) * 2, Y: MathF.Round(stuckReport.Y / 2) * 2))
        .OrderByDescending(position => position.Sum(stuckReport => stuckReport.Seconds)).Take(4);
    Console.WriteLine(
        $"  stuck near {string.Join("  ", stuckPositions.Select(position => $"({position.Key.Z}, {position.Key.Y}) {position.Sum(stuckReport => stuckReport.Seconds):0} s"))}");
    var accidents = deaths.Where(death => death.Cause is DeathCause.Fall or DeathCause.Hazard).GroupBy(death => MathF.Round(death.Z / 3) * 3)
        .OrderByDescending(position => position.Count()).Take(4);
    Console.WriteLine($"  falls and hazards near z {string.Join("  ", accidents.Select(position => $"{position.Key} ({position.Count()})"))}; without an end: {string.Join(' ', results.Where(result => !result.IsFinished).Select(result => result.Seed).Take(12))}");
}

static string Share(int part, int whole) => whole == 0 ? "-" : $"{100f * part / whole:0}%";
