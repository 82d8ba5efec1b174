using Client.Core;
using Client.Data;

namespace Client.Match;

/// <summary>The rules of the created room that the player is in: of one kind or the other, or none yet.</summary>
public sealed class GameSharingData : Singleton<GameSharingData>
{
    /// <summary>The last rules that there were, and the room that they were for.</summary>
    private (string Room, GamingNormalSettings? Normal, GamingParkourSettings? Race) _last = ("", null, null);

    public GamingNormalSettings? GamingNormalSettings { get; private set; }

    public GamingParkourSettings? GamingParkourSettings { get; private set; }

    public void Set(GamingNormalSettings rules) => Set(rules, null);

    public void Set(GamingParkourSettings rules) => Set(null, rules);

    public void Clear() => Set(null, null);

    /// <summary>Whoever plays in the same room again goes on with its rules.</summary>
    public void Recall()
    {
        if (_last.Room != "" && _last.Room == PublicData.ins.room_vid)
        {
            Set(_last.Normal, _last.Race);
        }
    }

    private void Set(GamingNormalSettings? normal, GamingParkourSettings? race)
    {
        (GamingNormalSettings, GamingParkourSettings) = (normal, race);
        if (normal is not null || race is not null)
        {
            _last = (PublicData.ins.room_vid, normal, race);
        }
        DevConfig.RoomParkourRules = race is null ? null : new ParkourRules(race.OverTime, race.RoundNum);
    }
}
