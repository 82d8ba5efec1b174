namespace Client.Data;

/// <summary>Switches of a build; nothing in the game reads them, scripts may.</summary>
public sealed class ConfigApp : ConfigBase
{
    public bool useDebugMode;
    public bool useLegacyHotUpdate;
}
