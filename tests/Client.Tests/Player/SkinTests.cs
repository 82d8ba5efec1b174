using Client.Data;
using Client.Match;
using Client.Player;
using Client.Ui;

namespace Client.Tests.Player;

public sealed class SkinTests : FighterTest
{
    private const short HeadOnly = 1;

    public override void Dispose()
    {
        StaticData.RemoveAllPlayerSkinInfo();
        base.Dispose();
    }

    [Fact]
    public void ASkinThatIsTriedOnStaysUntilItsPlayerLeaves()
    {
        var match = new GameObject("Match").AddComponent<GameMgr>();
        var fighter = Fighter(Vector3.zero);
        fighter.info.uuid = "9";
        match.characterAllList.Add(fighter);
        Wear(HeadOnly);
        Assert.Equal(1, Shown());
        Wear(CONST.Config.JOINT_ALL_VISIBLE);
        Assert.Equal(1, Shown());
        StaticData.RemoveOtherPlayerSkinInfo("9");
        Wear(CONST.Config.JOINT_ALL_VISIBLE);
        Assert.Equal(fighter.jointRenderers.Length, Shown());

        int Shown() => fighter.jointRenderers.Count(static part => part.enabled);

        static void Wear(short parts)
        {
            StaticData.CreateNewPlayerSKinInfo("9");
            StaticData.SetPlayerJointVisibleVue("9", parts);
            StaticData.SetPlayerSkin("9", true);
        }
    }

    [Fact]
    public void EveryClickShowsTheNextFighterInPlaceOfTheLast()
    {
        var button = new GameObject("Button").AddComponent<btn_showSkin2>();
        var template = Fighter(Vector3.zero).gameObject;
        template.SetActive(false);
        (button.PerfabToLoad, button.pos) = ([template], new Vector3(0, 1, 2));
        button.OnClick();
        var first = PlayerRootScript.self;
        Steps(5);
        button.OnClick();
        Steps(5);
        Assert.True(first == null);
        Assert.NotNull(PlayerRootScript.self);
        Assert.Equal(20, PlayerRootScript.self.info.layer);
    }
}
