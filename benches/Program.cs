using System.Globalization;
using System.Reflection;
using Client.App;

// ./bench [NAME]: measures the figures whose names contain NAME, a line each.
// Normal output is suppressed, since the measured code writes much. Errors are still shown.
var figures = Console.Out;
Console.SetOut(TextWriter.Null);
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
ContentFiles.SetRoots(ContentFiles.FindBasePath());
// Here, so that a figure is the same whether it is measured alone or after others.
Startup.Register();
var wanted = args.FirstOrDefault() ?? "";
var benches =
    from type in Assembly.GetExecutingAssembly().GetTypes()
    from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
    let bench = method.GetCustomAttribute<Bench>()
    where bench is not null && bench.Name.Contains(wanted, StringComparison.OrdinalIgnoreCase)
        && (!bench.NeedsWindow || WindowProbe.FindProblem() is null)
    orderby bench.Name
    select (bench, method.CreateDelegate<Func<double>>());

var missed = 0;
foreach (var (bench, measure) in benches)
{
    measure();
    var values = Enumerable.Range(0, bench.Runs).Select(_ => measure()).ToList();
    var best = bench.MoreIsBetter ? values.Max() : values.Min();
    var met = bench.MoreIsBetter ? best >= bench.Goal : best <= bench.Goal;
    missed += met ? 0 : 1;
    figures.WriteLine($"{bench.Name}: {best:0.####} {bench.Unit} (goal {bench.Goal:0.####}, {(met ? "met" : "missed")})");
}
return missed > 0 ? 1 : 0;
