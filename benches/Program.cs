using System.Globalization;
using System.Reflection;
using Client.App;

// ./bench [NAME]: runs the benchmarks whose names contain NAME, and prints a line for each. Without a display it skips those that need a window.
// Normal output is suppressed, since the measured code writes much. Errors are still shown.
var output = Console.Out;
Console.SetOut(TextWriter.Null);
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
ContentFiles.SetRoots(ContentFiles.FindBasePath());
// Connects the parts of the program before all benchmarks, so that each gives the same result whether it runs alone or after others.
Startup.ConnectParts();
var filter = args.FirstOrDefault() ?? "";
var benchmarks =
    from type in Assembly.GetExecutingAssembly().GetTypes()
    from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
    let bench = method.GetCustomAttribute<BenchAttribute>()
    where bench is not null && bench.Name.Contains(filter, StringComparison.OrdinalIgnoreCase)
    orderby bench.Name
    select (bench, method.CreateDelegate<Func<double>>());

var missed = 0;
foreach (var (benchAttribute, measure) in benchmarks)
{
    try
    {
        measure();
    }
    catch (NoWindowException e)
    {
        output.WriteLine($"{benchAttribute.Name}: skipped. {e.Message}");
        continue;
    }
    var values = Enumerable.Range(0, benchAttribute.Runs).Select(_ => measure()).ToList();
    var best = benchAttribute.HigherIsBetter ? values.Max() : values.Min();
    var met = benchAttribute.HigherIsBetter ? best >= benchAttribute.Goal : best <= benchAttribute.Goal;
    missed += met ? 0 : 1;
    output.WriteLine($"{benchAttribute.Name}: {best:0.####} {benchAttribute.Unit} (goal {benchAttribute.Goal:0.####}, {(met ? "met" : "missed")})");
}
return missed > 0 ? 1 : 0;
