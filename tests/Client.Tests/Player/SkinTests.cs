/*
 * Checks what fighters and menu figures wear, from the choice of items to the objects that appear
 * on the body. Fighters are dressed through Wardrobe or directly through their Skin, which also
 * decides which limbs stay visible. Menu figures are addressed by an id in WPlayerMgr: SetSkinData
 * collects parts and StartDress puts them on. Other tests cover the motion of faces and cloth, the
 * skins of bots, festival costumes and the statues of the gallery. Many checks follow a short
 * RunSeconds, so that objects which were taken off are gone before they are counted.
 */
using Client.Data;
using Client.Modes;
using Client.Player;
using Client.Presentation;
using Client.Ui;
using Server;

namespace Client.Tests.Player;

public sealed class SkinTests : FighterTest
{
    private readonly PlayerRootScript _wearer;

    public SkinTests()
    {
        // Wardrobe items and skins are loaded from resources, so the loaders have to exist before
        // a fighter is dressed.
        ResourcesMgr.EnsureLoaders();
        _wearer = CreateFighter(Vector3.zero);
    }

    [Fact]
    public void AllSkinsOfTheWardrobeExist()
    {
        // Counting the logged errors also catches items that fail to load without throwing.
        var errors = Debug.errorCount;
        foreach (var item in Wardrobe.All)
        {
            // The same fighter wears one item after the other, so remains of the previous item
            // would fail the checks below.
            Wardrobe.Dress(_wearer, [item.id]);
            RunSeconds(0.02f);
            // Bit 0 is the head, which may stay visible under a suit. The other limbs must be
            // hidden by suits, and by suits only.
            Assert.Equal(item.kind == SkinItemKind.Suit, (_wearer.Skin!.GetJointVisibleValue() & ~1) == 0);
            // Items that cover no body part are objects on the head, which have this component.
            Assert.Equal(item.places.Length == 0, _wearer.GetComponentInChildren<RenderQueueSetting>() is not null);
        }
        Assert.Equal(errors, Debug.errorCount);
    }

    /// <summary>
    /// The first number is a bit mask of the limbs that stay visible, 63 being all six bits. The
    /// torso alone hides nothing, but with neck and hip it clears bit 1: 63 - 2 = 61. Hand, arm and
    /// elbow together clear bits 2 and 3: 63 - 12 = 51. A head clears bit 0, which gives 62.
    /// </summary>
    [Theory]
    [InlineData(63, SkinPartType.Torso)]
    [InlineData(61, SkinPartType.Torso, SkinPartType.Neck, SkinPartType.Hip)]
    [InlineData(51, SkinPartType.Hand, SkinPartType.Arm, SkinPartType.Elbow)]
    [InlineData(62, SkinPartType.Head)]
    public void LimbsAreHiddenOnlyWhenFullyCovered(short visible, params SkinPartType[] slots)
    {
        var parts = SkinParts.Create();
        Array.ForEach(slots, slot => parts.Add((int)slot, "robot"));
        Assert.Equal(visible, _wearer.Skin!.Wear(parts));
        // An empty outfit must bring back the limbs that the previous one has hidden.
        Assert.Equal(CONST.Config.JOINT_ALL_VISIBLE, _wearer.Skin.Wear(SkinParts.Create()));
    }

    [Fact]
    public void InvalidPartsOfRemoteOutfitsAreIgnored()
    {
        var parts = SkinParts.Create();
        // A part's name must not lead out of the folder of its slot, even if the path ends at an
        // existing skin.
        parts.Add((int)SkinPartType.Head, "../Head/cat");
        parts.Add((int)SkinPartType.Head, "no_such_thing");
        // Max and None are values of the enum, but not slots that can be worn.
        parts.Add((int)SkinPartType.Max, "cat");
        parts.Add((int)SkinPartType.None, "cat");
        // This is the one part that is worn: the trailing zero character doesn't keep the robot
        // torso from loading.
        parts.Add((int)SkinPartType.Torso, "robot\0");
        _wearer.Skin!.Wear(parts);
        Assert.IsType<SkinPartTorso>(Assert.Single(_wearer.GetComponentsInChildren<SkinPart>()));
    }

    [Fact]
    public void FacesAlwaysTurnToTheViewer()
    {
        // A frozen fighter keeps the head at the angle set below instead of being moved by
        // physics.
        _wearer.SetFrozen(true);
        for (var turn = 0; turn < 360; turn += 15)
        {
            _wearer.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.rotation = Quaternion.Euler(0, turn, 0);
            // The face follows the head's new rotation only when the game runs.
            RunSteps(1);
            // The viewer looks along x.
            Assert.InRange(_wearer.GetComponentInChildren<Face>()!.transform.forward.x, -1, -0.8f);
        }
    }

    /// <summary>Physics turns the head only 50 times a second, but there may be more frames than that.</summary>
    [Fact]
    public void FacesTurnSmoothly()
    {
        var face = _wearer.GetComponentInChildren<Face>()!.transform;
        // The fighter first comes to rest, so the turn that is measured comes from the input
        // alone.
        RunSeconds(1);
        _wearer.playerOpt.input = new MoveInput(1, 0, false);
        var (seen, largestTurn) = (face.drawnRotation, 0f);
        // 72 frames of 1/144 second are half a second, with almost three frames for each physics
        // step.
        for (var i = 0; i < 72; i++)
        {
            Game.RunFrames(1, 1 / 144f);
            largestTurn = Math.Max(largestTurn, Quaternion.Angle(seen, face.drawnRotation));
            seen = face.drawnRotation;
        }
        // The lower limit proves that the face turned at all. A face that moved only with physics
        // would stand still for some frames and make larger jumps in others.
        Assert.InRange(largestTurn, 1, 6);
    }

    /// <summary>Physics moves bodies only 50 times a second, whatever the frame rate.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(144)]
    public void ClothMovesSmoothlyOnRunners(int framesPerSecond)
    {
        var wearer = new GameObject().AddComponent<Rigidbody>();
        wearer.useGravity = false;
        // The parent is set before the component is added, so the cloth is attached to its wearer
        // from the start.
        var cloth = new GameObject { transform = { parent = wearer.transform } }.AddComponent<SpringBone>();
        var swing = Quaternion.identity;
        for (var i = 0; i < 2 * framesPerSecond; i++)
        {
            // Setting the velocity again before each frame keeps the wearer at a constant speed,
            // so the cloth can settle.
            wearer.velocity = new Vector3(0, 0, 8);
            Game.RunFrames(1, 1f / framesPerSecond);
            // In the first second the cloth may swing up quickly. In the second one it must be
            // nearly still, with at most half a degree per frame.
            Assert.InRange(Quaternion.Angle(swing, cloth.transform.localRotation), 0, i < framesPerSecond ? 75 : 0.5f);
            swing = cloth.transform.localRotation;
        }
        // The cloth must hang slightly tilted by the motion, neither straight down nor blown up.
        Assert.InRange(Quaternion.Angle(Quaternion.identity, swing), 3, 20);
    }

    [Fact]
    public void ScarvesDoNotEnterTheBack()
    {
        Wardrobe.Dress(_wearer, [306]);
        RunSeconds(1);
        _wearer.playerOpt.fire.Press();
        // The dot product is positive when the end of the scarf points forwards, into the body.
        // 0.1 permits about 6 degrees. Drawn rotations are compared because they are what the
        // player sees.
        RunSeconds(0.5f, () => Assert.All(_wearer.GetComponentsInChildren<SpringBone>(), scarfEnd =>
            Assert.InRange(
                Vector3.Dot(scarfEnd.transform.drawnRotation * Vector3.down, _wearer.rigTorso.transform.drawnRotation * Vector3.forward), -1, 0.1f)));
    }

    [Fact]
    public void GlovesComeInPairsAndStayUntilLastUnload()
    {
        var skin = _wearer.Skin!;
        const int Gloves = (int)SkinPartType.Hand;
        // The same gloves are loaded twice, so they must be unloaded twice. Only the last
        // UnLoadSkinPart returns true and removes them.
        Assert.True(skin.LoadSkinPart(Gloves, "boxer") && skin.LoadSkinPart(Gloves, "boxer"));
        var (left, right) = (_wearer.rigidbodyLeftHand.GetComponentInChildren<SkinPart>()!, _wearer.rigidbodyRightHand.GetComponentInChildren<SkinPart>()!);
        // One skin serves both hands, with the right one turned by half a circle.
        Assert.True(Quaternion.Angle(left.transform.localRotation, right.transform.localRotation) > 179);
        Assert.False(skin.UnLoadSkinPart(Gloves, "boxer"));
        Assert.True(skin.UnLoadSkinPart(Gloves, "boxer"));
        RunSeconds(0.02f);
        Assert.Empty(_wearer.GetComponentsInChildren<SkinPart>());
    }

    /// <summary>On the right hand, the ring starts as a mirror image.</summary>
    [Fact]
    public void RingsStayOnTheirSideWhenTurning()
    {
        // The template describes a single ring, yet both hands get one, at 0.2 and -0.2. When the
        // fighter looks the other way, the two values must swap.
        AddUpdatedFile("Skin/Hand/ring/ring.template", "object Ring\n  position: 0.2 0 0\n  + SkinPartHandLeft\n  + NewChangeLocalPosition\n"u8);
        Assert.True(_wearer.Skin!.LoadSkinPart((int)SkinPartType.Hand, "ring"));
        foreach (var side in new[] { 1, -1 })
        {
            _wearer.isLookRightNow = side < 0;
            RunSeconds(0.04f);
            Assert.Equal([0.2f * side, -0.2f * side], _wearer.GetComponentsInChildren<SkinPart>().Select(static ring => ring.transform.localPosition.x));
        }
    }

    [Fact]
    public void OwnHeadReturnsWhenHeadSkinIsRemoved()
    {
        var head = _wearer.GetComponentInChildren<PlayerHeadVisual>()!;
        Base.Events.ins.Fire("cskin", "load_skin_part", true, 7.6, "pumpkin");
        RunSeconds(0.02f);
        // The skin replaces the whole head, so both the ball and the features have to disappear.
        Assert.False(head.Ball!.activeSelf || head.Features!.activeSelf);
        Base.Events.ins.Fire("cskin", "unload_skin_parts", true);
        Assert.True(head.Ball.activeSelf && head.Features!.activeSelf);
        // The load event carried 7.6 along with the skin. Once the skin is off, no offset may
        // remain on HeadKing.
        Assert.Equal(0, _wearer.MiscSet!.HeadKing!.GetComponent<FollowHead>()!.offsetY);

        // Another player's outfit may change twice in a frame.
        _wearer.Skin!.LoadSkinPart((int)SkinPartType.Head, "pumpkin");
        _wearer.Skin.UnLoadAllSkinPart();
        // The head must also be visible after the next frames, not just right after unloading,
        // since loading and unloading happened without a frame between them.
        RunSeconds(0.02f);
        Assert.True(head.Ball.activeSelf && head.Features!.activeSelf);
    }

    [Fact]
    public void BotsDoNotWearThePlayersSuit()
    {
        const int SkeletonSuit = 204;
        // Skins follow from the name, so this searches for a bot that would choose the suit. First
        // throws if none of the 1000 names does.
        var name = Enumerable.Range(0, 1000).Select(static number => $"Bot {number}")
            .First(static name => Wardrobe.ChooseBotSkins(name).Contains(SkeletonSuit));
        // These are the player's own skins, which DressBot has to avoid.
        StaticData.s_SkinIds = [SkeletonSuit];
        try
        {
            Wardrobe.DressBot(_wearer, name);
            RunSeconds(0.02f);
            Assert.Single(_wearer.GetComponentsInChildren<SkinPart>());
        }
        finally
        {
            // The list is static and would otherwise affect the tests that run later.
            StaticData.s_SkinIds = [];
        }
    }

    /// <summary>Skins depend on the bots' names, but two names can lead to the same skins. Equal names are the worst case.</summary>
    [Fact]
    public void BotsOfAMatchWearDifferentSkins()
    {
        foreach (var name in ConfigLoader.ins!.GetConfig<ConfigBotNames>()!.names)
        {
            string[] alike = [.. Enumerable.Repeat(name, RoomReservation.MaxSeats)];
            // Each bot gets the names up to and including its own, so it can avoid what the
            // earlier ones wear. No item may appear twice among all seats.
            Assert.Distinct(alike.SelectMany((_, i) => Wardrobe.ChooseBotSkins(alike.Take(i + 1))));
        }
    }

    [Fact]
    public void FestivalCostumesHideTheOutfit()
    {
        Wardrobe.Dress(_wearer, [101, 14, 304]);
        // The costumes are changed without TakeOff, so the constant count of 20 also shows that
        // the previous one is removed.
        for (var seat = 1; seat <= 4; seat++)
        {
            _wearer.syncPlayer.id = seat;
            Costumes.PutOn(_wearer);
            RunSeconds(0.02f);
            // When another player joins, all players send their outfits again.
            Wardrobe.Dress(_wearer, [101, 14, 304]);
            RunSeconds(0.02f);
            Assert.Equal(20, _wearer.GetComponentsInChildren<RenderQueueSetting>().Length);
            // The outfit sent while the costume is on must not show, but it has to be remembered
            // for TakeOff.
            Assert.Empty(_wearer.GetComponentsInChildren<SkinPart>());
            Assert.DoesNotContain(_wearer.jointRenderers, static limb => limb.enabled);
        }
        Costumes.TakeOff(_wearer);
        RunSeconds(0.02f);
        Assert.Equal(3, _wearer.GetComponentsInChildren<SkinPart>().Length);
        // One of the three items is an object on the head and has no effect on the limbs, which
        // are all visible again.
        Assert.StartsWith("Chick", Assert.Single(_wearer.GetComponentsInChildren<RenderQueueSetting>()).name);
        Assert.All(_wearer.jointRenderers, static limb => Assert.True(limb.enabled));
    }

    /// <summary>
    /// A new item replaces worn ones that it can't be combined with (101 and 102) and joins the
    /// others (14 and 301). Adding an item that is already worn takes it off, and an unknown id
    /// such as 9999 changes nothing.
    /// </summary>
    [Theory]
    [InlineData("101", 102, "102")]
    [InlineData("14", 15, "15")]
    [InlineData("14", 301, "14 301")]
    [InlineData("101", 101, "")]
    [InlineData("201", 101, "201 101")]
    [InlineData("301", 303, "303")]
    [InlineData("301", 304, "301 304")]
    [InlineData("101", 9999, "101")]
    public void IncompatibleSkinsReplaceEachOther(string worn, int added, string expected) =>
        Assert.Equal(expected, string.Join(' ', Wardrobe.Change([.. worn.Split(' ').Select(int.Parse)], added)));

    [Fact]
    public void MenuFiguresKeepTheirLatestOutfit()
    {
        var id = WPlayerMgr.WCreatePlayer(skinColor: 2, skeleton: "", layer: 9, offset: 0, touch: null);
        WPlayerMgr.SetSkinData(id, "Head", "cat", false);
        WPlayerMgr.StartDress(id, "", false);
        WPlayerMgr.SetSkinData(id, "Hand", "boxer", false);
        // "-1" stands for an empty slot.
        WPlayerMgr.SetSkinData(id, "Torso", "-1", false);
        // The second StartDress follows before the first has had a frame to finish. Only its own
        // parts may remain, so the cat head is dropped although nothing removed it explicitly.
        WPlayerMgr.StartDress(id, "", false);
        RunSeconds(0.02f);
        var figure = WPlayerMgr.GetPlayerBase(id)!;
        // Both hands carry the component for the left one, so a pair of gloves counts as two.
        Assert.Equal(2, figure.GetComponentsInChildren<SkinPartHandLeft>().Length);
        Assert.Null(figure.GetComponentInChildren<SkinPartHead>());
        WPlayerMgr.ReleasePlayer(id);
        // Releasing a figure twice, or moving the head of a released one, must do nothing.
        WPlayerMgr.ReleasePlayer(id);
        WPlayerMgrExtras.UpdtatePlayerHeadPos(id);
        RunSeconds(0.02f);
        // A destroyed object equals null only through its own operator. The reference itself is
        // still set, so Assert.Null would fail.
        Assert.True(figure == null);
    }

    [Fact]
    public void MenuFiguresWearSuitsUnderCapes()
    {
        var id = WPlayerMgr.WCreatePlayer(skinColor: 2, skeleton: "", layer: 9, offset: 0, touch: null);
        new Outfit(Wardrobe.GetParts([202, 301]), 0).Show(id);
        // Suit and cape are both torso parts, and neither may replace the other.
        Assert.Equal(2, WPlayerMgr.GetPlayerBase(id)!.GetComponentsInChildren<SkinPartTorso>().Length);
        WPlayerMgr.ReleasePlayer(id);
    }

    [Fact]
    public void MenuFiguresPreferClothesMadeForThem()
    {
        var ring = "object Ring\n  tag: DefaultSkin\n  position: 0 2 0\n  + ShapeRenderer\n"u8;
        // The slot Ears_2 uses the folder Ears, and the name 7_big is looked up in the subfolder
        // 7.
        AddUpdatedFile("SkinShow/Ears/7/7_big.template", ring);
        AddUpdatedFile("SkinShow/Torso/8/8.template", "object Bones\n  object Bip01\n    object Spine\n      object Wings\n  object Cloud\n"u8);
        var id = WPlayerMgr.WCreatePlayer(skinColor: 2, skeleton: "", layer: 9, offset: 0, touch: null);
        WPlayerMgr.SetSkinData(id, "Ears_2", "7_big", false);
        WPlayerMgr.SetSkinData(id, "Torso", "8", false);
        WPlayerMgr.StartDress(id, "", false);
        var figure = WPlayerMgr.GetPlayerBase(id)!;
        // Single also fails if a part was put on twice.
        Transform Find(string name) => figure.GetComponentsInChildren<Transform>().Single(part => part.name.StartsWith(name, StringComparison.Ordinal));
        Assert.Equal(2, Find("Ring").position.y, 0.01f);
        // Parts tagged DefaultSkin take the figure's skin colour. Colours count from 1, so
        // skinColor 2 is RoleColors[1].
        Assert.Equal(WCommonDefine.RoleColors[1], Find("Ring").GetComponent<Renderer>()!.sharedMaterial!.color);
        // Objects below a bone of the template move to the figure's bone of the same name, while
        // those outside the skeleton go directly below the figure.
        Assert.Equal(("Spine", "Figure(Clone)"), (Find("Wings").parent!.name, Find("Cloud").parent!.name));

        WPlayerMgr.SetSkinData(id, "Torso", "-1", false);
        WPlayerMgr.StartDress(id, "", false);
        // The ring goes too, because the second outfit doesn't name it. No frame has run since, so
        // the old parts must leave the figure at once.
        Assert.Equal(0, figure.GetComponentsInChildren<Transform>().Count(static part => part.name is "Wings" or "Cloud" || part.name.StartsWith("Ring")));
        WPlayerMgr.ReleasePlayer(id);
    }

    [Fact]
    public void ScriptsFindResourcesByTheirOldNames()
    {
        Assert.NotNull(OldResLoader.ins!.Load("Templates/Game/Character")!.GetComponent<PlayerRootScript>());
        Assert.All(Enumerable.Range(0, 13), static head =>
            Assert.NotNull(UIResourcesLoader.ins!.LoadSprite("Common/ImgHeads", $"Common/ImgHeads/team_{head}", ".png")));
    }

    [Fact]
    public void ConflictingClothesWaitUntilOthersAreTakenOff()
    {
        // The shirt excludes everything of type 30 and also the single skin 7, whatever its type.
        var shirt = CSkinShowInfo.ParseJson("""{"id":1,"type":2,"torso":"shirt","conflict_type":[30],"conflict_skinid":[7]}""")!;
        var (suit, seven, hat) = (new CSkinShowInfo { id = 2, type = 30 }, new CSkinShowInfo { id = 7, type = 6 }, new CSkinShowInfo { id = 8, type = 6 });
        var slot = new DressInfo();
        Assert.True(slot.SetValue(shirt, isHide: false));
        Assert.False(slot.SetValue(suit));
        Assert.False(slot.SetValue(seven));
        // Refused clothes wait in HideSkinShow, which holds just one: skin 7 has taken the place
        // of the suit.
        Assert.Equal((shirt, seven), (slot.SkinShow, slot.HideSkinShow));
        slot.Reset();
        // Taking off the shirt puts on what was waiting.
        Assert.Equal((seven, false), (slot.SkinShow, slot.IsHide));
        // The hat doesn't conflict with skin 7, so it is accepted immediately.
        Assert.True(slot.SetValue(hat));
    }

    [Fact]
    public void StatuesWithSameIdChangeTogether()
    {
        var hall = new GameObject("Hall").AddComponent<SkinGallerySpriteMgr>();
        // i / 2 gives the ids 0, 0 and 1, so two statues share an id.
        var statues = Enumerable.Range(0, 3).Select(i => CreateStatue(hall.transform, i / 2)).ToArray();
        hall.ResetSkinGalleryNpcControllers();
        hall.ForEach(0, static statue => statue.SetSpriteVisible(3, 0));
        hall.ForEach(0, static statue => statue.SetSpriteVisible(4, 0));
        hall.ForEach(0, static statue => statue.SetSpriteVisible(2, 2));
        // Both statues with id 0 end with two of their three layers, and the one with id 1 keeps
        // all of them.
        Assert.Equal([2, 2, 3], statues.Select(static statue => statue.Cast<Transform>().Count(static layer => layer.gameObject.activeSelf)));
    }

    private static Transform CreateStatue(Transform hall, int id)
    {
        var statue = new GameObject("Statue");
        statue.transform.SetParent(hall, false);
        for (var i = 0; i < 3; i++)
        {
            new GameObject("Layer").transform.SetParent(statue.transform, false);
        }
        // The controller comes last, when the layers it switches already exist.
        statue.AddComponent<SkinGallerySpriteController>().CurrentStatueID = id;
        return statue.transform;
    }
}
