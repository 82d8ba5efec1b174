using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using Client.App;
using Client.Data;
using Tournament;

// Bots play every level many times, as many at once as there are processors: dotnet run -c Release --project tools/tournament [levels] [rounds] [bots]
const float Longest = 120;
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["play", var levels, var from, var to, var fighters])
{
    Play(levels, int.Parse(from), int.Parse(to), int.Parse(fighters));
    return;
}
var wanted = args.Length > 0 && args[0] != "all" ? args[0] : string.Join(',', AllLevels());
var rounds = args.Length > 1 ? int.Parse(args[1]) : 100;
var bots = args.Length > 2 ? args[2] : "2";
var processes = Math.Min(Environment.ProcessorCount, rounds);
var reports = Enumerable.Range(0, processes).AsParallel().WithDegreeOfParallelism(processes)
    .SelectMany(i => Run("play", wanted, $"{i * rounds / processes + 1}", $"{(i + 1) * rounds / processes}", bots)).ToList();
foreach (var level in reports.GroupBy(report => report.Level).OrderBy(level => level.Key))
{
    Tell(level.Key, [.. level]);
}

static IEnumerable<int> AllLevels()
{
    var table = new ConfigScene();
    TextRecord.Parse("ConfigScene", File.ReadAllText(Path.Combine(ContentFiles.FindBasePath(), "Config/ConfigScene.asset")), table);
    return table.Levels.Select(scene => scene.index);
}

static void Play(string levels, int from, int to, int bots)
{
    var lines = Console.Out;
    Console.SetOut(TextWriter.Null);
    Startup.Prepare(Directory.CreateTempSubdirectory("tournament-").FullName);
    for (var seed = from; seed <= to; seed++)
    {
        foreach (var level in levels.Split(','))
        {
            using var bout = new Bout(int.Parse(level), seed, bots);
            lines.WriteLine(JsonSerializer.Serialize(bout.Play(Longest)));
            lines.Flush();
        }
    }
}

static List<Report> Run(params string[] arguments)
{
    using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true })!;
    var reports = new List<Report>();
    while (process.StandardOutput.ReadLine() is { } line)
    {
        reports.Add(JsonSerializer.Deserialize<Report>(line)!);
    }
    return reports;
}

static void Tell(int level, List<Report> reports)
{
    var deaths = reports.SelectMany(report => report.Deaths).ToList();
    var halts = reports.SelectMany(report => report.Halts).ToList();
    Console.WriteLine($"level {level}: {Share(reports.Count(report => report.HasEnd), reports.Count)} ended, {reports.Average(report => report.Seconds):0} s, errors {reports.Sum(report => report.Errors)}; "
        + string.Join(", ", Enum.GetValues<Cause>().Select(cause => $"{cause} {Share(deaths.Count(death => death.Cause == cause), deaths.Count)}"))
        + $"; halts {halts.Count}, longest {halts.Select(halt => halt.Seconds).DefaultIfEmpty().Max():0} s");
    var places = halts.GroupBy(halt => (Z: MathF.Round(halt.Z / 2) * 2, Y: MathF.Round(halt.Y / 2) * 2)).OrderByDescending(place => place.Sum(halt => halt.Seconds)).Take(4);
    Console.WriteLine($"  halts near {string.Join("  ", places.Select(place => $"({place.Key.Z}, {place.Key.Y}) {place.Sum(halt => halt.Seconds):0} s"))}");
    var holes = deaths.Where(death => death.Cause is Cause.Fall or Cause.Hazard).GroupBy(death => MathF.Round(death.Z / 3) * 3).OrderByDescending(place => place.Count()).Take(4);
    Console.WriteLine($"  own faults near z {string.Join("  ", holes.Select(place => $"{place.Key} ({place.Count()})"))}; without an end: {string.Join(' ', reports.Where(report => !report.HasEnd).Select(report => report.Seed).Take(12))}");
}

static string Share(int part, int whole) => whole == 0 ? "-" : $"{100f * part / whole:0}%";
