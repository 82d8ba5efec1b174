namespace Client.Data;

/// <content>The player's progress with the day's tasks in the current or last match, under the names that scripts know.</content>
public static partial class StaticData
{
    /// <summary>Each match starts with a new object.</summary>
    public static DailyTaskProgress TaskProgress { get; set; } = new();
}
