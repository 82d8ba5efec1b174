using Wire.Battle;

namespace Server;

/// <summary>The sequence of a match's levels, and how many have been played.</summary>
internal sealed class LevelProgression(MatchSettings settings, IReadOnlyList<ServerLevel> all)
{
    /// <summary>After so many levels that can't be loaded, there is no use in trying others.</summary>
    private const int MostDamaged = 5;

    private int _levels;
    private int _damaged;
    private int _userMaps;

    /// <summary>The level that runs or is being loaded; 0 in the lobby.</summary>
    public LoadLevel Level { get; private set; }

    /// <summary>The server's description of <see cref="Level"/>.</summary>
    public ServerLevel? Present => all.FirstOrDefault(level => level.Index == Level.Map);

    /// <summary>The match has come to the boss at its end.</summary>
    public bool HasBoss { get; private set; }

    /// <summary>Null where levels aren't counted.</summary>
    public RoundCount? Count => settings.Mode.HasClock && settings.MostLevels > 0 ? new(Played, settings.MostLevels + (settings.Boss is null ? 0 : 1)) : null;

    private int Played => _levels - _damaged;

    /// <summary>Goes to the next level. False if there is none left.</summary>
    /// <param name="isTimeForBoss">Whether the next level is the last one, in matches that are limited only by time.</param>
    public bool TryAdvance(int king, bool isTimeForBoss)
    {
        var isLast = settings.Mode.HasClock && (settings.MostLevels > 0 ? Played >= settings.MostLevels : settings.Boss is not null && isTimeForBoss);
        if (isLast && (settings.Boss is null || HasBoss))
        {
            return false;
        }
        HasBoss = isLast;
        var level = isLast ? settings.Boss!.Value.Level : settings.Levels.Next();
        var next = isLast || settings.Mode.HasOneLevel ? default : settings.Levels.Peek();
        Level = new LoadLevel(IndexOf(level), king, level.Customs, next.Customs, ++_levels);
        return true;
    }

    /// <summary>The present level can't be loaded, so it doesn't count. False if this has happened too often.</summary>
    public bool TrySkip()
    {
        if (_damaged == MostDamaged)
        {
            return false;
        }
        _damaged++;
        return true;
    }

    /// <summary>Players' maps are loaded into several scenes in turn, so that one can be removed while the next is loading.</summary>
    private int IndexOf(ChosenLevel level)
    {
        if (level.Customs == 0)
        {
            return level.Index;
        }
        var scenes = all.Where(static scene => scene.Kind == LevelKind.ForUserMaps).ToArray();
        return scenes[_userMaps++ % scenes.Length].Index;
    }
}
