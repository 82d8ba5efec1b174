using Client.Core;

namespace Client.Data;

/// <summary>
/// Loads configs by their type's simple name, single ones and numbered ones ("ConfigAI_1"), each read once. For a config without a file it returns
/// null, and logs that once.
/// </summary>
public sealed class ConfigLoader : ResourceLoader<ConfigLoader>
{
    private static readonly Dictionary<string, Type> s_types = TypeAssemblies.Types
        .Where(type => type.IsSubclassOf(typeof(ConfigBase)) && !type.IsAbstract)
        .ToDictionary(type => type.Name);

    private static ConfigGeneral? _configgeneral;

    private readonly Dictionary<(string Name, string? Index), ConfigBase?> _configs = [];

    /// <summary>The settings for fights.</summary>
    public static ConfigGeneral? _ConfigGeneral => _configgeneral ??= ins == null ? null : ins.GetConfig<ConfigGeneral>();

    public ConfigBase? GetConfig(string name, string? index = null)
    {
        if (!_configs.TryGetValue((name, index), out var config))
        {
            _configs[(name, index)] = config = Read(name, "Config/" + name + (index is null ? "" : "_" + index) + ".asset");
        }
        return config;
    }

    public T? GetConfig<T>(string? index = null) where T : ConfigBase => GetConfig(typeof(T).Name, index) as T;

    public override void Destroy()
    {
        base.Destroy();
        _configs.Clear();
        _configgeneral = null;
    }

    private static ConfigBase? Read(string name, string file)
    {
        if (!s_types.TryGetValue(name, out var type) || !ContentFiles.Exists(file))
        {
            Debug.LogError("ConfigLoader can not find " + file);
            return null;
        }
        var config = (ConfigBase)Activator.CreateInstance(type)!;
        TextRecord.Read(file, config);
        return config;
    }
}
