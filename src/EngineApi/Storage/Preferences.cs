namespace EngineApi;

/// <summary>
/// Values that are stored from one run to the next. They are written to the disk by <see cref="Save"/> and when the game ends. A value of
/// another type than the requested one counts as missing, but an integer can also be read as a float.
/// </summary>
public static class Preferences
{
    private static PreferenceStore Store => Engine.current.Get<StorageModule>().preferences;

    public static bool HasKey(string key) => Store.Find(key) is not null;

    public static int GetInt(string key, int defaultValue = 0) => Store.Find(key) is int value ? value : defaultValue;

    public static void SetInt(string key, int value) => Store.Set(key, value);

    public static float GetFloat(string key, float defaultValue = 0) => Store.Find(key) switch
    {
        float value => value,
        int value => value,
        _ => defaultValue,
    };

    public static void SetFloat(string key, float value)
    {
        if (!float.IsFinite(value))
        {
            Debug.LogError($"The preference \"{key}\" can't be {value}.");
            return;
        }
        Store.Set(key, value);
    }

    public static string GetString(string key, string defaultValue = "") => Store.Find(key) as string ?? defaultValue;

    public static void SetString(string key, string? value) => Store.Set(key, value ?? "");

    public static void DeleteKey(string key) => Store.Remove(key);

    public static void DeleteAll() => Store.Clear();

    /// <summary>Also reads what another running instance of the game has saved.</summary>
    public static void Save() => Store.Save();
}
