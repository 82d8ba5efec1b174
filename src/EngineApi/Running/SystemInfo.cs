using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The computer that the game runs on.</summary>
public static class SystemInfo
{
    public static string deviceName => Environment.MachineName;

    public static string operatingSystem => RuntimeInformation.OSDescription;

    public static int processorCount => Environment.ProcessorCount;

    /// <summary>Like "AMD Ryzen 5 5600X 6-Core Processor"; some computers only tell their architecture.</summary>
    public static string processorType =>
        File.ReadLines("/proc/cpuinfo").FirstOrDefault(static line => line.StartsWith("model name", StringComparison.Ordinal))?.Split(": ")[^1]
        ?? RuntimeInformation.ProcessArchitecture.ToString();

    /// <summary>The graphics card and its driver. Only there with a window.</summary>
    public static string graphicsDevice => Gl.isReady ? Gl.device : "none";

    /// <summary>In megabytes.</summary>
    public static int systemMemorySize => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
}
