namespace Client.Data;

/// <summary>Values that designers tune: a text file, named like the type and usually in the content folder "Config".</summary>
public abstract class ConfigBase;
