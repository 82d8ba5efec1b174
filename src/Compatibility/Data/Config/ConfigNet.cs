namespace Client.Data;

public sealed class ConfigNet : ConfigBase;
