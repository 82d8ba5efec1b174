namespace Client.Data;

public static class Configs
{
    /// <summary>The server decides which level comes next.</summary>
    public const bool EnableServerControllMapChange = true;
}
