using Wire.Battle;

namespace Server;

/// <summary>The settings that the host of a custom room has chosen, and the maps that its members bring along.</summary>
internal sealed class CustomRoomRules
{
    private const int LimitByMinutes = 1;
    private const int LimitByLevels = 2;
    private const int DefaultMinutes = 3;
    private const int MaxMinutes = 60;
    public const int MaxMapsPerPlayer = OfferMaps.MaxMapsPerPlayer;
    private const int MaxMapsPerPick = 30;
    private const int MaxMemberMapsPlayedFirst = 3;

    private readonly Dictionary<long, long[]> _playerMaps = [];

    /// <summary>The maps of each member that have already been looked up.</summary>
    private readonly Dictionary<long, HashSet<long>> _checkedMaps = [];
    private NormalRules? _normalRules;

    public bool IsRace { get; private set; }

    public void Set(NormalRules rules) => (_normalRules, IsRace) = (rules, false);

    public void SetRace() => (_normalRules, IsRace) = (null, true);

    public void AddMaps(long uuid, long[] maps) =>
        _playerMaps[uuid] = [.. _playerMaps.GetValueOrDefault(uuid, []).Concat(maps.Where(static map => map > 0)).Distinct().Take(MaxMapsPerPlayer)];

    /// <summary>
    /// Whether the room should announce a member's maps, so that the others download them. Not if all were looked up before: a lookup blocks all rooms, and
    /// an announcement starts downloads for everybody in this one.
    /// </summary>
    public bool CheckNewMaps(long uuid, long[] maps, IMapPool pool)
    {
        var checkedMaps = _checkedMaps.TryGetValue(uuid, out var known) ? known : _checkedMaps[uuid] = [];
        var newMaps = maps.Except(checkedMaps).Take(MaxMapsPerPlayer + 1).ToArray();
        if (newMaps.Length == 0 || checkedMaps.Count + newMaps.Length > MaxMapsPerPlayer)
        {
            return false;
        }
        checkedMaps.UnionWith(newMaps);
        return newMaps.All(pool.Exists);
    }

    public void RemovePlayer(long uuid)
    {
        _playerMaps.Remove(uuid);
        _checkedMaps.Remove(uuid);
    }

    /// <param name="recentLevels">The levels that the players have played recently.</param>
    public LevelPlan? CreatePlan(long host, IReadOnlyList<ServerLevel> all, IMapPool pool, IEnumerable<ChosenLevel> recentLevels)
    {
        var mode = IsRace ? GameModes.CustomRoomRace : GameModes.CustomRoom;
        var rules = _normalRules ?? new NormalRules(
            OfficialMaps: true, PublishedMaps: IsRace, HostMaps: IsRace, OthersMaps: IsRace, LimitByMinutes, DefaultMinutes);
        ChosenLevel[] builtInLevels = [.. all.Where(level => level.Kind == mode.LevelKind).Select(static level => new ChosenLevel(level.Index))];
        List<long> maps = [];
        List<long> memberMaps = [];
        if (all.Any(static level => level.Kind == LevelKind.ForUserMaps))
        {
            maps.AddRange(rules.OfficialMaps ? pool.Pick(mode.LevelKind, areOfficial: true, MaxMapsPerPick) : []);
            maps.AddRange(rules.PublishedMaps ? pool.Pick(mode.LevelKind, areOfficial: false, MaxMapsPerPick) : []);
            memberMaps.AddRange(_playerMaps.Where(player => player.Key == host ? rules.HostMaps : rules.OthersMaps)
                .SelectMany(static player => player.Value).Select(map => pool.GetCurrentRevisionId(map, mode.LevelKind)).Where(static map => map > 0)
                .Distinct());
        }
        var levels = maps.Union(memberMaps).Select(static map => new ChosenLevel(0, map)).Concat(rules.OfficialMaps ? builtInLevels : []).ToArray();
        // If there are no maps of the chosen kinds, the game's own levels are played.
        levels = levels.Length > 0 ? levels : builtInLevels;
        // Players who have built a race want to see their friends run it, and a match has only a few rounds.
        var rotation = new LevelRotation(
            levels, isShuffled: true, recentLevels, first: IsRace ? memberMaps.Take(MaxMemberMapsPlayedFirst).Select(static map => new ChosenLevel(0, map))
                : null);
        var limit = rules.EndLimit;
        return levels.Length == 0 ? null
            : rules.EndCondition == LimitByLevels ? new(mode, rotation, TimeSpan.Zero, Math.Max(limit, 1))
            : new(mode, rotation, TimeSpan.FromMinutes(rules.EndCondition == LimitByMinutes && limit > 0 ? Math.Min(limit, MaxMinutes) : DefaultMinutes));
    }
}
