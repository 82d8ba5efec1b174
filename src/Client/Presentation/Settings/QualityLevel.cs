namespace Client.Presentation;

/// <summary>The graphics quality. The stored preference counts the other way round: 3 is the highest.</summary>
public enum QualityLevel
{
    Ultimate = 1,
    Normal = 2,
    Low = 3,
}
