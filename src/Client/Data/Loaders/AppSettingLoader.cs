namespace Client.Data;

public sealed class AppSettingLoader : ResourceLoaderBase
{
    private const string File = "appsetting/ConfigApp.asset";

    private ConfigApp? mSetting;

    public static AppSettingLoader? ins { get; private set; }

    /// <summary>The build's switches; null when it has none.</summary>
    public ConfigApp? setting => mSetting ??= LoadAppSeting();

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

    public void Clear() => mSetting = null;

    protected override void Awake() => ins = this;
}
