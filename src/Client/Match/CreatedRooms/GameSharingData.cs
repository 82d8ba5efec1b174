using Client.Core;
using Client.Data;

namespace Client.Match;

/// <summary>The rules of the created room that the player is in: of one kind or the other, or none yet.</summary>
public sealed class GameSharingData : Singleton<GameSharingData>
{
    public GamingNormalSettings? GamingNormalSettings { get; private set; }

    public GamingParkourSettings? GamingParkourSettings { get; private set; }

    public void Set(GamingNormalSettings rules) => Set(rules, null);

    public void Set(GamingParkourSettings rules) => Set(null, rules);

    public void Clear() => Set(null, null);

    private void Set(GamingNormalSettings? normal, GamingParkourSettings? race)
    {
        (GamingNormalSettings, GamingParkourSettings) = (normal, race);
        DevConfig.RoomParkourRules = race is null ? null : new ParkourRules(race.OverTime, race.RoundNum);
    }
}
