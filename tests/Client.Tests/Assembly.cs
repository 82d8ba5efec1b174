using System.Runtime.CompilerServices;

// One engine runs at a time in a process, so the tests take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Client.Tests;

internal static class Assembly
{
    [ModuleInitializer]
    public static void AddSpareParts() => CompatibilityTypes.Add();
}
