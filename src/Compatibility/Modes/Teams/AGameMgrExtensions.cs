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

    /// <summary>Protects the fighter for some seconds, except from deadly damage such as that of a level's edges, and shows this with a bubble.</summary>
    public static void AttachDefenseEffect(this AGameMgr _, PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            SpawnProtection.Protect(fighter);
        }
    }
}
