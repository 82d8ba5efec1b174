/*
 * Turns the way a room is entered into what is played there; entries without their own case, such
 * as T1Melee, count as Team1.
 */
namespace Client.Match;

public static class BattleModes
{
    /// <summary>What is played in rooms that are entered this way.</summary>
    public static BattleMode Of(BattleEntryMode entry) => entry switch
    {
        BattleEntryMode.T1Parkour => BattleMode.RandomJoinOrCreate,
        BattleEntryMode.CreateRoom => BattleMode.CreateOrJoinRoom,
        BattleEntryMode.T2V2 => BattleMode.Team2V2,
        BattleEntryMode.T1WildMelee => BattleMode.T1WildMelee,
        BattleEntryMode.T1MeleePK => BattleMode.T1PK,
        _ => BattleMode.Team1,
    };
}
