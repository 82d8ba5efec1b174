namespace Client.Data;

/// <summary>Functions of <see cref="ConfigLoader"/> that the game itself doesn't need.</summary>
public static class ConfigLoaderExtensions
{
    public static void Preload(this ConfigLoader loader, string name) => loader.GetConfig(name);

    public static void PreloadT<T>(this ConfigLoader loader) where T : ConfigBase => loader.GetConfig<T>();
}
