namespace EngineApi;

/// <summary>Keeps the preferences while the game runs.</summary>
internal sealed class StorageModule : EngineModule
{
    private PreferenceStore? _preferences;

    public PreferenceStore preferences => _preferences ??= new(Path.Combine(Application.persistentDataPath, "preferences.json"));

    public override void Dispose() => _preferences?.SaveAndWait();
}
