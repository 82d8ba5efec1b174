namespace Client.Data;

/// <summary>Settings for scripts; nothing in the game reads them.</summary>
public sealed class ConfigApp : ConfigBase
{
    public bool useDebugMode;
    public bool useLegacyHotUpdate;
}
