/*
 * Reads one settings record from the content on first use and keeps it for later reads.
 */
namespace Client.Data;

public sealed class AppSettingLoader : ResourceLoader<AppSettingLoader>
{
    private const string File = "appsetting/ConfigApp.asset";

    /// <summary>
    /// Stays null while the file is missing, so each read of setting looks for it again.
    /// </summary>
    private ConfigApp? _setting;

    /// <summary>Settings for scripts; null if their file is missing.</summary>
    public ConfigApp? setting => _setting ??= LoadAppSeting();

    public ConfigApp? LoadAppSeting()
    {
        if (!ContentFiles.Exists(File))
        {
            return null;
        }
        var record = new ConfigApp();
        TextRecord.Read(File, record);
        return record;
    }

    public void Clear() => _setting = null;
}
