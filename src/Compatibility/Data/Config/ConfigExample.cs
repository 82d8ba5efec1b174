namespace Client.Data;

/// <summary>An example of a configuration record.</summary>
public sealed class ConfigExample : ConfigBase
{
    public float x = 3;
    public float y = 2;
    public float z = 1;
}
