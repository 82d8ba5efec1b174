namespace Client.Data;

/// <summary>Shows how a record looks.</summary>
public sealed class ConfigExample : ConfigBase
{
    public float x = 3;
    public float y = 2;
    public float z = 1;
}
