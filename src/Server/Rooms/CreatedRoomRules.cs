using Wire.Battle;

namespace Server;

/// <summary>The settings that the host of a created room has chosen, and the maps that its members bring along.</summary>
internal sealed class CreatedRoomRules
{
    private const int ByMinutes = 1;
    private const int ByLevels = 2;
    private const int UsualMinutes = 3;
    private const int MostMinutes = 60;
    public const int MostMapsOfOne = PushMaps.MaxMapsPerPlayer;
    private const int MostMapsOfAPool = 30;
    private const int MostOwnRaces = 3;

    private readonly Dictionary<long, long[]> _brought = [];

    /// <summary>The maps that were announced to the others.</summary>
    private readonly Dictionary<long, HashSet<long>> _told = [];
    private NormalRules? _normal;

    public bool IsRace { get; private set; }

    public void Set(NormalRules rules) => (_normal, IsRace) = (rules, false);

    public void SetRace() => (_normal, IsRace) = (null, true);

    public void Bring(long uuid, long[] maps) =>
        _brought[uuid] = [.. _brought.GetValueOrDefault(uuid, []).Concat(maps.Where(static map => map > 0)).Distinct().Take(MostMapsOfOne)];

    /// <summary>
    /// Whether the others should download a member's maps. Each map is looked up and announced only once, since looking it up holds up all rooms, and
    /// announcing it everybody in this one.
    /// </summary>
    public bool Tell(long uuid, long[] maps, IMapPool pool)
    {
        var told = _told.TryGetValue(uuid, out var known) ? known : _told[uuid] = [];
        var news = maps.Except(told).Take(MostMapsOfOne + 1).ToArray();
        if (news.Length == 0 || told.Count + news.Length > MostMapsOfOne)
        {
            return false;
        }
        told.UnionWith(news);
        return news.All(pool.Has);
    }

    public void Forget(long uuid)
    {
        _brought.Remove(uuid);
        _told.Remove(uuid);
    }

    /// <param name="before">The levels that the players have played recently.</param>
    public MatchSettings? Plan(long host, IReadOnlyList<ServerLevel> all, IMapPool pool, IEnumerable<ChosenLevel> before)
    {
        var mode = IsRace ? GameModes.CreatedRace : GameModes.Created;
        var chosen = _normal ?? new NormalRules(OfficialMaps: true, PlayerMaps: IsRace, MyMaps: IsRace, OthersMaps: IsRace, ByMinutes, UsualMinutes);
        ChosenLevel[] own = [.. all.Where(level => level.Kind == mode.Levels).Select(static level => new ChosenLevel(level.Index))];
        List<long> maps = [];
        List<long> brought = [];
        if (all.Any(static level => level.Kind == LevelKind.ForUserMaps))
        {
            maps.AddRange(chosen.OfficialMaps ? pool.Pick(mode.Levels, areOfficial: true, MostMapsOfAPool) : []);
            maps.AddRange(chosen.PlayerMaps ? pool.Pick(mode.Levels, areOfficial: false, MostMapsOfAPool) : []);
            brought.AddRange(_brought.Where(player => player.Key == host ? chosen.MyMaps : chosen.OthersMaps)
                .SelectMany(static player => player.Value).Select(map => pool.StateOf(map, mode.Levels)).Where(static map => map > 0).Distinct());
        }
        var levels = maps.Union(brought).Select(static map => new ChosenLevel(0, map)).Concat(chosen.OfficialMaps ? own : []).ToArray();
        // If the chosen pools are empty, the game's own levels are played.
        levels = levels.Length > 0 ? levels : own;
        // Players who have built a race want to see their friends run it, and a match has only a few rounds.
        var rotation = new LevelRotation(
            levels, isShuffled: true, before, first: IsRace ? brought.Take(MostOwnRaces).Select(static map => new ChosenLevel(0, map)) : null);
        var value = chosen.ResultValue;
        return levels.Length == 0 ? null
            : chosen.ResultType == ByLevels ? new(mode, rotation, TimeSpan.Zero, Math.Max(value, 1))
            : new(mode, rotation, TimeSpan.FromMinutes(chosen.ResultType == ByMinutes && value > 0 ? Math.Min(value, MostMinutes) : UsualMinutes));
    }
}
