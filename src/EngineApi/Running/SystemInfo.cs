using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The computer that the game runs on.</summary>
public static class SystemInfo
{
    public static string deviceName => Environment.MachineName;

    public static string operatingSystem => RuntimeInformation.OSDescription;

    public static int processorCount => Environment.ProcessorCount;

    /// <summary>In megabytes.</summary>
    public static int systemMemorySize => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
}
