using Wire.Battle;

namespace Server;

/// <summary>What the host of a room among friends has chosen, and the maps that its members bring along.</summary>
internal sealed class CreatedRoomRules
{
    private const int ByMinutes = 1;
    private const int ByLevels = 2;
    private const int UsualMinutes = 3;
    private const int MostMinutes = 60;
    public const int MostMapsOfOne = 50;
    private const int MostMapsOfAPool = 30;

    private readonly Dictionary<long, long[]> _brought = [];
    private NormalRules? _normal;

    public bool IsRace { get; private set; }

    public void Set(NormalRules rules) => (_normal, IsRace) = (rules, false);

    public void SetRace() => (_normal, IsRace) = (null, true);

    public void Bring(long uuid, long[] maps) => _brought[uuid] = [.. _brought.GetValueOrDefault(uuid, []).Concat(maps.Where(static map => map > 0)).Distinct().Take(MostMapsOfOne)];

    public void Forget(long uuid) => _brought.Remove(uuid);

    public MatchPlan? Plan(long host, IReadOnlyList<ServerLevel> all, IMapPool pool)
    {
        var rules = IsRace ? ModeRules.CreatedRace : ModeRules.Melee;
        var chosen = _normal ?? new NormalRules(Official: true, Players: IsRace, My: IsRace, Others: IsRace, ByMinutes, UsualMinutes);
        LevelPick[] own = [.. all.Where(level => level.Kind == rules.Levels).Select(static level => new LevelPick(level.Index))];
        List<long> maps = [];
        if (all.Any(static level => level.Kind == LevelKind.ForUserMaps))
        {
            maps.AddRange(chosen.Official ? pool.Pick(rules.Levels, areOfficial: true, MostMapsOfAPool) : []);
            maps.AddRange(chosen.Players ? pool.Pick(rules.Levels, areOfficial: false, MostMapsOfAPool) : []);
            maps.AddRange(_brought.Where(brought => brought.Key == host ? chosen.My : chosen.Others).SelectMany(static brought => brought.Value).Where(pool.Has));
        }
        var levels = maps.Distinct().Select(static map => new LevelPick(0, map)).Concat(chosen.Official ? own : []).ToArray();
        // Nothing in the pools that he chose is no reason not to play.
        levels = levels.Length > 0 ? levels : own;
        var value = chosen.ResultValue;
        return levels.Length == 0 ? null
            : chosen.ResultType == ByLevels ? new(rules, new LevelOrder(levels, isShuffled: true), TimeSpan.Zero, Math.Max(value, 1))
            : new(rules, new LevelOrder(levels, isShuffled: true), TimeSpan.FromMinutes(chosen.ResultType == ByMinutes && value > 0 ? Math.Min(value, MostMinutes) : UsualMinutes));
    }
}
