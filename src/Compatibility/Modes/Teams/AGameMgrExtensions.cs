using System.Globalization;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>Functions beside <see cref="AGameMgr"/> that the game itself doesn't need.</summary>
public static class AGameMgrExtensions
{
    public static PlayerRootScript? GetPlayerByUUID(string? uuid) =>
        string.IsNullOrEmpty(uuid) ? null : GameMgr.ins?.Players.FindByUuid(uuid);

    public static PlayerRootScript? GetTeamMember(long luuid) =>
        AGameMgr.GetTeamMember(GetPlayerByUUID(luuid.ToString(CultureInfo.InvariantCulture)));
}
