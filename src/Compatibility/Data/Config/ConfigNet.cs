namespace Client.Data;

/// <summary>Has no values. The type only exists for configuration files from elsewhere.</summary>
public sealed class ConfigNet : ConfigBase;
