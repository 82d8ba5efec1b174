namespace EngineApi;

/// <summary>Loads the preferences when they are first needed, and saves them when the game ends.</summary>
internal sealed class StorageModule : EngineModule
{
    private PreferenceStore? _preferences;

    public PreferenceStore preferences => _preferences ??= new(Path.Combine(Application.persistentDataPath, "preferences.json"));

    public override void Dispose() => _preferences?.SaveAndWait();
}
