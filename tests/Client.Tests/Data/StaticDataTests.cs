using Client.Data;

namespace Client.Tests.Data;

public sealed class StaticDataTests : IDisposable
{
    public void Dispose()
    {
        (StaticData.luuid, StaticData.uuid) = (0, null);
        StaticData.ClearSelfSkinid();
        StaticData.ClearTempSkin();
        StaticData.RemoveAllPlayerSkinInfo();
        StaticData.ClearAIData();
    }

    [Fact]
    public void NonNumericIdIsIgnored()
    {
        StaticData.SetUUID("0077");
        StaticData.SetUUID("7x");
        Assert.Equal((77L, "0077"), (StaticData.luuid, StaticData.uuid));
    }

    [Fact]
    public void TemporaryPartsShowOnlyWithTemporarySkin()
    {
        Assert.True(StaticData.SetSelfSkinId(20, "own"));
        Assert.True(StaticData.SetTempSkin(20, "new"));
        Assert.False(StaticData.SetSelfSkinId(0, "x"));
        Assert.False(StaticData.SetSelfSkinId(21, "x"));
        Assert.Equal(["own"], StaticData.GetSelfSkins()[20]!);
        StaticData.Set3dTempSkin(5);
        Assert.Equal(["new"], StaticData.GetSelfSkins()[20]!);
    }

    [Fact]
    public void RemotePlayersPartsAreListedOnce()
    {
        StaticData.CreateNewPlayerSKinInfo("9");
        StaticData.SetPlayerSkinInfoPart("9", 0, "hat");
        StaticData.SetPlayerSkinInfoPart("9", 7, "hat");
        StaticData.SetPlayerSkinInfoPart("9", 21, "lost");
        StaticData.SetPlayerSkinInfoPart("8", 1, "nobody's");
        Assert.Equal(["hat"], StaticData.GetPlayerSkins("9"));
        Assert.Empty(StaticData.GetPlayerSkins("8"));
    }

    [Fact]
    public void BotConfigurationIsPerSeat()
    {
        StaticData.SetAIData(4, 1, 0, "", "", 0, 0, 0, "", 0, false, "", aiIndex: 3);
        Assert.Equal((3, 1), (StaticData.GetAIConfigIndex(4), StaticData.GetAIConfigIndex(1)));
    }
}
