namespace Client.Data;

/// <summary>Values that designers tune: a text file in the content folder "Config", named like the type.</summary>
public abstract class ConfigBase;
