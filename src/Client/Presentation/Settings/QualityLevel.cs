namespace Client.Presentation;

/// <summary>How fine the player wants the picture. The preference counts the other way round: 3 is the finest.</summary>
public enum QualityLevel
{
    Ultimate = 1,
    Normal = 2,
    Low = 3,
}
