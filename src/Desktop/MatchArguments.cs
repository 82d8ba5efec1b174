using Client.Data;
using Server;

/// <summary>Validates the level and the mode of a match that starts from the command line.</summary>
internal static class MatchArguments
{
    /// <summary>The error message for the user; null if level and mode fit together. A race without a flag to reach would never end.</summary>
    public static string? GetError(int? level, int? mode)
    {
        if (level is > 0 && GameLevels.GetLevelNumbers() is var levels && !levels.Contains(level.Value))
        {
            return $"There is no level {level}. There are {string.Join(", ", levels)}.";
        }
        if (mode is null)
        {
            return null;
        }
        if (GameModes.Offered.FirstOrDefault(offered => offered.Id == mode) is not { } rules)
        {
            return $"There is no mode {mode}. There are {string.Join(", ", GameModes.Offered.Select(static offered => offered.Id).Order())}.";
        }
        return level is > 0 && rules.IsRace != GameLevels.GetMode(level.Value).IsRace
            ? $"Level {level} is not for \"{rules.Name}\". These are: {string.Join(", ", GameLevels.GetLevels(rules).Order())}."
            : null;
    }
}
