using Wire.Battle;

namespace Server;

/// <summary>Which level comes after which, and how many there have been.</summary>
internal sealed class LevelCourse(MatchPlan plan, IReadOnlyList<ServerLevel> all)
{
    /// <summary>After so many levels that can't be built, there is no use in trying others.</summary>
    private const int MostDamaged = 5;

    private int _levels;
    private int _damaged;
    private int _userMaps;

    /// <summary>What runs or is being built; 0 in the lobby.</summary>
    public LoadLevel Level { get; private set; }

    /// <summary>What is known of <see cref="Level"/>.</summary>
    public ServerLevel? Present => all.FirstOrDefault(level => level.Index == Level.Map);

    /// <summary>The match has come to the boss at its end.</summary>
    public bool HasBoss { get; private set; }

    /// <summary>Null where levels aren't counted.</summary>
    public RoundCount? Count => plan.Mode.HasClock && plan.MostLevels > 0 ? new(Played, plan.MostLevels + (plan.Boss is null ? 0 : 1)) : null;

    private int Played => _levels - _damaged;

    /// <summary>False when there is none left.</summary>
    /// <param name="isTimeForBoss">Where only time counts, it says which level is the last.</param>
    public bool TryGoOn(int king, bool isTimeForBoss)
    {
        var isLast = plan.Mode.HasClock && (plan.MostLevels > 0 ? Played >= plan.MostLevels : plan.Boss is not null && isTimeForBoss);
        if (isLast && (plan.Boss is null || HasBoss))
        {
            return false;
        }
        HasBoss = isLast;
        var level = isLast ? plan.Boss!.Value.Level : plan.Levels.Next();
        var next = isLast || plan.Mode.HasOneLevel ? default : plan.Levels.Peek();
        Level = new LoadLevel(IndexOf(level), king, level.Customs, next.Customs, ++_levels);
        return true;
    }

    /// <summary>The present level can't be built, so it doesn't count. False when it is the last straw.</summary>
    public bool TrySkip()
    {
        if (_damaged == MostDamaged)
        {
            return false;
        }
        _damaged++;
        return true;
    }

    /// <summary>Players' maps take turns in the scenes that are there for them, so that one can go while the next comes.</summary>
    private int IndexOf(LevelPick level)
    {
        if (level.Customs == 0)
        {
            return level.Index;
        }
        var scenes = all.Where(static scene => scene.Kind == LevelKind.ForUserMaps).ToArray();
        return scenes[_userMaps++ % scenes.Length].Index;
    }
}
