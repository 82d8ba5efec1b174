/*
 * Tests the static data about the account, the player's own and temporary skins, the skins of
 * other players, and the bots. These values outlive a test, so Dispose clears each kind of them.
 */
using Client.Data;

namespace Client.Tests.Data;

public sealed class StaticDataTests : IDisposable
{
    public void Dispose()
    {
        (StaticData.luuid, StaticData.uuid) = (0, null);
        StaticData.ClearSelfSkinid();
        StaticDataExtras.ClearTempSkin();
        StaticData.RemoveAllPlayerSkinInfo();
        StaticData.ClearAIData();
    }

    [Fact]
    public void NonNumericIdIsIgnored()
    {
        StaticData.SetUUID("0077");
        StaticData.SetUUID("7x");
        // "7x" changes neither value. The text keeps its leading zeros, while the number is 77.
        Assert.Equal((77L, "0077"), (StaticData.luuid, StaticData.uuid));
    }

    [Fact]
    public void TemporaryPartsShowOnlyWithTemporarySkin()
    {
        Assert.True(StaticDataExtras.SetSelfSkinId(20, "own"));
        Assert.True(StaticDataExtras.SetTempSkin(20, "new"));
        // Parts 0 and 21 are refused, while 20 was accepted above.
        Assert.False(StaticDataExtras.SetSelfSkinId(0, "x"));
        Assert.False(StaticDataExtras.SetSelfSkinId(21, "x"));
        Assert.Equal(["own"], StaticData.GetSelfSkins()[20]!);
        // Setting a temporary part had no visible effect so far. Only with a temporary 3D skin
        // does "new" take the place of "own".
        StaticDataExtras.Set3dTempSkin(5);
        Assert.Equal(["new"], StaticData.GetSelfSkins()[20]!);
    }

    [Fact]
    public void RemotePlayersPartsAreListedOnce()
    {
        StaticData.CreateNewPlayerSKinInfo("9");
        StaticData.SetPlayerSkinInfoPart("9", 0, "hat");
        // Two parts with the same item lead to one entry in the list.
        StaticData.SetPlayerSkinInfoPart("9", 7, "hat");
        StaticData.SetPlayerSkinInfoPart("9", 21, "lost");
        // Player 8 was never created, so this part is dropped instead of creating the player.
        StaticData.SetPlayerSkinInfoPart("8", 1, "nobody's");
        Assert.Equal(["hat"], StaticDataExtras.GetPlayerSkins("9"));
        Assert.Empty(StaticDataExtras.GetPlayerSkins("8"));
    }

    [Fact]
    public void BotConfigurationIsPerSeat()
    {
        // The first argument is the seat. Seat 4 gets index 3, and seat 1, for which nothing is
        // set, reports 1.
        StaticData.SetAIData(4, 1, 0, "", "", 0, 0, 0, "", 0, false, "", aiIndex: 3);
        Assert.Equal((3, 1), (StaticData.GetAIConfigIndex(4), StaticData.GetAIConfigIndex(1)));
    }
}
