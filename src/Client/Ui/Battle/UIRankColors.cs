namespace Client.Ui;

/// <summary>The colours of names in battle.</summary>
public static class UIRankColors
{
    public static Color Self { get; } = new Color32(71, 255, 52, 255);

    public static Color Other { get; } = Color.white;
}
