using Wire.Battle;

namespace Server;

/// <summary>The sequence of a match's levels, and how many have been played.</summary>
internal sealed class LevelProgression(LevelPlan plan, IReadOnlyList<ServerLevel> all)
{
    /// <summary>The number of levels in a match that may fail to load and are replaced; at the next one, the match ends.</summary>
    private const int MaxBrokenLevels = 5;

    private int _startedLevels;
    private int _brokenLevels;
    private int _loadedUserMaps;

    /// <summary>The message that loads the current level; empty in the lobby.</summary>
    public LoadLevel Level { get; private set; }

    /// <summary>The server's description of the current level.</summary>
    public ServerLevel? LevelDescription => all.FirstOrDefault(level => level.Index == Level.LevelIndex);

    /// <summary>The level is the boss level at the end of the match.</summary>
    public bool IsFinalBossLevel { get; private set; }

    /// <summary>Null where levels aren't counted.</summary>
    public LevelCount? LevelCountMessage => plan.Mode.IsTimedByServer && plan.MaxLevels > 0 ? new(PlayedLevels, LevelsWithBoss) : null;

    private int PlayedLevels => _startedLevels - _brokenLevels;

    private int LevelsWithBoss => plan.MaxLevels + (plan.Boss is null ? 0 : 1);

    /// <summary>Goes to the next level. False if there is none left.</summary>
    /// <param name="king">The player who has won the last level, and wears the crown in the next; 0 for nobody.</param>
    /// <param name="isTimeForBoss">Whether the time left is only enough for the boss. Ignored if the number of levels is limited.</param>
    public bool TryAdvance(int king, bool isTimeForBoss)
    {
        var areLevelsOver = plan.Mode.IsTimedByServer && (plan.MaxLevels > 0 ? PlayedLevels >= plan.MaxLevels : plan.Boss is not null && isTimeForBoss);
        if (areLevelsOver && (plan.Boss is null || IsFinalBossLevel))
        {
            return false;
        }
        IsFinalBossLevel = areLevelsOver;
        var level = areLevelsOver ? plan.Boss!.Value.Level : plan.Levels.Next();
        var next = areLevelsOver || plan.Mode.HasOneLevel ? default : plan.Levels.Peek();
        Level = new LoadLevel(GetSceneIndex(level), king, level.MapRevisionId, next.MapRevisionId, ++_startedLevels);
        return true;
    }

    /// <summary>Notes that the current level can't be loaded, so that it doesn't count. False if this has happened too often.</summary>
    public bool TryRecordBrokenLevel()
    {
        if (_brokenLevels == MaxBrokenLevels)
        {
            return false;
        }
        _brokenLevels++;
        return true;
    }

    /// <summary>Players' maps are loaded into several scenes in turn, so that one can be removed while the next is loading.</summary>
    private int GetSceneIndex(ChosenLevel level)
    {
        if (level.MapRevisionId == 0)
        {
            return level.Index;
        }
        var scenes = all.Where(static scene => scene.Kind == LevelKind.ForUserMaps).ToArray();
        return scenes[_loadedUserMaps++ % scenes.Length].Index;
    }
}
