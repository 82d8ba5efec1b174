namespace Client.Presentation;

/// <summary>The player's stored volumes, 0 to 1; 0 while switched off.</summary>
public static class StoredVolume
{
    public static float Music => Get("music_on", "volume");

    public static float Effects => Get("music_effect_on", "soundEffect");

    private static float Get(string switchKey, string volumeKey) => Preferences.GetInt(switchKey) == 1 ? Preferences.GetFloat(volumeKey) : 0;
}
