namespace Client.Presentation;

/// <summary>The player's choice of <see cref="QualityLevel"/>, where 3 is the lowest. The engine's levels count up from 0, the stored ones from 1.</summary>
internal static class GraphicsQuality
{
    private const string LevelKey = "QualitySetting";

    /// <summary>Distinguishes a chosen <see cref="QualityLevel.Normal"/> from the default, which is stored as the same number.</summary>
    private const string ChosenKey = "QualityChosen";

    /// <summary>The level in use: the player's choice, or the one that suits the computer.</summary>
    public static QualityLevel Level => QualityLevel.Low - QualitySettings.GetQualityLevel();

    public static void Choose(QualityLevel level)
    {
        var index = QualityLevel.Low - level;
        Preferences.SetInt(LevelKey, index + 1);
        Preferences.SetInt(ChosenKey, 1);
        Preferences.Save();
        QualitySettings.SetQualityLevel(index);
    }

    public static void ApplyStored()
    {
        if (!Preferences.HasKey(LevelKey))
        {
            Preferences.SetInt(LevelKey, 2);
        }
        if (Preferences.GetInt(LevelKey) is var stored && (stored is 1 or 3 || stored == 2 && Preferences.GetInt(ChosenKey) == 1))
        {
            QualitySettings.SetQualityLevel(stored - 1);
        }
        else
        {
            QualitySettings.ResetQualityLevel();
        }
    }
}
