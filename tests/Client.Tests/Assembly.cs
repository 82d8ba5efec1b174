using System.Runtime.CompilerServices;

// Only one engine can run in a process, so the tests can't run in parallel.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Client.Tests;

internal static class Assembly
{
    [ModuleInitializer]
    public static void RegisterCompatibilityTypes() => CompatibilityTypes.Add();
}
