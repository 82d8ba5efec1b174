namespace EngineApi;

/// <summary>
/// What is remembered from one run to the next. It reaches the disk with <see cref="Save"/> and when the program ends. A value of
/// another kind than the one asked for counts as missing.
/// </summary>
public static class Preferences
{
    private static PreferenceStore store => Engine.current.Get<StorageModule>().preferences;

    public static bool HasKey(string key) => store.Find(key) is not null;

    public static int GetInt(string key, int otherwise = 0) => store.Find(key) is int value ? value : otherwise;

    public static void SetInt(string key, int value) => store.Set(key, value);

    public static float GetFloat(string key, float otherwise = 0) => store.Find(key) switch
    {
        float value => value,
        int value => value,
        _ => otherwise,
    };

    public static void SetFloat(string key, float value)
    {
        if (!float.IsFinite(value))
        {
            Debug.LogError($"The preference \"{key}\" can't be {value}.");
            return;
        }
        store.Set(key, value);
    }

    public static string GetString(string key, string otherwise = "") => store.Find(key) as string ?? otherwise;

    public static void SetString(string key, string? value) => store.Set(key, value ?? "");

    public static void DeleteKey(string key) => store.Remove(key);

    public static void DeleteAll() => store.Clear();

    public static void Save() => store.Save();
}
