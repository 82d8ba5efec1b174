/*
 * Puts the current account's id before each key and passes the call on to Preferences, where the
 * values of all accounts lie together. The id is read anew at each call, so after StaticData.uuid
 * changes, the same key leads to another entry. The setters here don't call Save, but DeleteKey
 * does.
 */
namespace Client.Data;

/// <summary>Preferences that are stored separately for each account.</summary>
public static class PreferencesExt
{
    public static void SetString(string key, string? value) => Preferences.SetString(GetAccountKey(key), value);

    public static void SetInt(string key, int value) => Preferences.SetInt(GetAccountKey(key), value);

    public static void SetFloat(string key, float value) => Preferences.SetFloat(GetAccountKey(key), value);

    public static void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    public static string GetString(string key) => Preferences.GetString(GetAccountKey(key));

    public static int GetInt(string key) => Preferences.GetInt(GetAccountKey(key));

    /// <summary>The second argument is ignored; old scripts pass one.</summary>
    public static float GetFloat(string key, string? value = null) => Preferences.GetFloat(GetAccountKey(key));

    /// <summary>
    /// A stored number other than 1, such as 2, reads as false.
    /// </summary>
    public static bool GetBool(string key) => GetInt(key) == 1;

    public static bool HasKey(string key) => Preferences.HasKey(GetAccountKey(key));

    public static void DeleteKey(string key)
    {
        Preferences.DeleteKey(GetAccountKey(key));
        Save();
    }

    /// <summary>Deletes all preferences, not only this player's.</summary>
    public static void DeleteAll() => Preferences.DeleteAll();

    public static void Save() => Preferences.Save();

    /// <summary>
    /// For uuid "42", the key "volume" becomes "42__volume"; with another format, values stored
    /// earlier would no longer be found.
    /// </summary>
    private static string GetAccountKey(string key) => $"{StaticData.uuid}__{key}";
}
