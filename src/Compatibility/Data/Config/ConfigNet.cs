namespace Client.Data;

/// <summary>Has no values; scripts only know the type.</summary>
public sealed class ConfigNet : ConfigBase;
