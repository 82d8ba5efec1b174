namespace Client.Data;

/// <summary>Switches of a build; nothing in the game reads them, scripts may.</summary>
public sealed class ConfigApp : ConfigBase
{
    public bool useDebugMode;
    public bool useLegacyHotUpdate;
}

/// <summary>Shows how a record looks.</summary>
public sealed class ConfigExample : ConfigBase
{
    public float x = 3;
    public float y = 2;
    public float z = 1;
}

public sealed class ConfigNet : ConfigBase;
