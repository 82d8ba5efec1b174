/*
 * Checks what floats above fighters: crowns, the triangle, names, phrases and emotes. The tests
 * create fighters and, where needed, a match, a camera and a canvas, let simulated time pass, and
 * then compare visibility or positions. Those that depend on the overhead mode store it in the
 * preferences before they create fighters, and Dispose deletes it afterwards. Several placement
 * tests freeze the fighters and move them by the hip, so that physics doesn't disturb the
 * distances being measured.
 */
using Client.Data;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Tests.Player;

public sealed class OverheadTests : FighterTest
{
    public override void Dispose()
    {
        // xUnit calls Dispose after each test case. A mode left in the preferences could otherwise
        // decide what later tests see.
        Preferences.DeleteKey(CharacterMiscSet.NameModeKey);
        base.Dispose();
    }

    [Fact]
    public void CrownsAppearWithEffectAndVanishAtDeath()
    {
        var king = CreateFighter(Vector3.zero);
        var crowns = king.GetComponentInChildren<KingHead>()!;
        RunSeconds(1);
        king.info.kill_num_not_die = 3;
        // The counter alone changes nothing visible here: SyncKingType turns the three kills into
        // a crown. At first only the effect is active, and within 3.6 seconds the lasting crown
        // has replaced it.
        king.info.SyncKingType();
        Assert.Equal((true, false), (crowns.EffectKing2!.activeSelf, crowns.img_king2!.activeSelf));
        RunSeconds(3.6f);
        Assert.Equal((false, true), (crowns.EffectKing2.activeSelf, crowns.img_king2.activeSelf));

        // This king has also won levels, but the dead wear no crown.
        king.info.king_ids_num = 2;
        king.health.TakeDamage(null, 1000);
        king.info.kill_num_not_die = 0;
        king.info.SyncKingType();
        Assert.Equal(KingType.None0, king.info.king_type);
        Assert.DoesNotContain(crowns.GetComponentsInChildren<Renderer>(), static part => part.gameObject.activeInHierarchy);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void CrownsTurnWithTheHeadInEachFrame(int framesPerSecond)
    {
        // At this height the fighter meets no floor during the 20 frames, which last at most 20 /
        // 30 = 0.67 seconds, so the head can spin freely.
        var king = CreateFighter(new Vector3(0, 50, 0));
        var (crown, head) = (king.GetComponentInChildren<KingHead>()!.transform, king.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!);
        head.angularVelocity = new Vector3(9, 0, 0);
        for (var i = 0; i < 20; i++)
        {
            Game.RunFrames(1, 1f / framesPerSecond);
            // The comparison has to happen between Blend and Restore, on the poses blended for
            // display. At 144 frames per second some frames pass without a physics step, and a
            // crown that only followed the steps would lag behind the head there. Restore ends the
            // blending before the next frame runs.
            Game.engine.interpolation.Blend(Time.blend);
            Assert.InRange(Quaternion.Angle(head.transform.rotation, crown.rotation), 0, 0.1f);
            Game.engine.interpolation.Restore();
        }
    }

    /// <summary>
    /// Mode 0 shows the triangle, and only over the local fighter. Mode 1 shows the names of both
    /// fighters, and mode 2 shows neither.
    /// </summary>
    [Theory]
    [InlineData(0, true, false)]
    [InlineData(1, false, true)]
    [InlineData(2, false, false)]
    public void OverheadSettingSelectsTriangleOrNames(int mode, bool triangle, bool names)
    {
        Preferences.SetInt(CharacterMiscSet.NameModeKey, mode);
        new GameObject("Match").AddComponent<GameMgr>();
        var (me, other) = (CreateFighter(Vector3.zero), CreateFighter(new Vector3(0, 0, 3)));
        // Makes this the fighter of somebody else, which gets no triangle even in mode 0.
        other.info.luuid = -1;
        me.info.base_info_name = other.info.base_info_name = "Pip";
        RunSeconds(0.1f);
        Assert.Equal((triangle, names), GetVisibility(me));
        Assert.Equal((false, names), GetVisibility(other));

        // At the start of a level everybody is introduced.
        other.MiscSet!.StartCoroutine(other.MiscSet.ShowHead());
        // A coroutine runs up to its first yield as soon as it is started, so the name is visible
        // without another step. After 2.1 seconds the mode decides again, which hides the name in
        // modes 0 and 2.
        Assert.True(GetVisibility(other).Names);
        RunSeconds(2.1f);
        Assert.Equal((false, names), GetVisibility(other));

        // A dead fighter has no triangle.
        me.health.TakeDamage(null, 1000);
        Assert.Equal((false, names), GetVisibility(me));
        // Revive brings the triangle back at once: no step runs before the check.
        me.health.Revive();
        Assert.Equal((triangle, names), GetVisibility(me));
    }

    [Fact]
    public void NamesAndPhrasesNeverOverlap()
    {
        Preferences.SetInt(CharacterMiscSet.NameModeKey, CharacterMiscSet.NamesMode);
        new GameObject("Match").AddComponent<GameMgr>();
        // Both fighters are at the same height and only 1 apart, so their names compete for the
        // same space. Each gets 0.1 seconds to place its name before the next fighter is created.
        var fighters = Array.ConvertAll([0, 1], z =>
        {
            var fighter = CreateFighter(new Vector3(0, 90, z));
            fighter.info.base_info_name = "Pip";
            fighter.SetFrozen(true);
            RunSeconds(0.1f);
            return fighter;
        });
        StaticData.SetHeadWord("1000001", "I'll remember that");
        var words = fighters[0].GetComponentInChildren<HeadWord>(true)!;
        words.ShowWords("1000001");
        RunSteps(1);
        // Two names and one phrase, all of which must keep apart.
        TextMesh[] texts = [.. fighters.Select(static fighter => fighter.MiscSet!.HeadName!.myTextName!), words.myTextWord!];
        var height = 90f;
        RunSteps(40, () =>
        {
            // The texts may change places while they move, so they are sorted from low to high
            // again in each step. Only then are neighbours in the array also neighbours in space.
            Array.Sort(texts, static (a, b) => a.transform.position.y.CompareTo(b.transform.position.y));
            for (var i = 1; i < texts.Length; i++)
            {
                // Compares the distance between two neighbours with the height of the upper one,
                // with 1% tolerance for rounding.
                Assert.True(texts[i].transform.position.y - texts[i - 1].transform.position.y > texts[i].Measure().height * 0.99f);
            }
            // The fighters sink by 1 per step, from 90 to 50, so the texts must keep their
            // distance even while they follow quickly.
            height--;
            Array.ForEach(fighters, fighter => fighter.MoveHipTo(fighter.hip.transform.position with { y = height }));
        });
    }

    /// <summary>
    /// The camera shows about 17.8 to each side, so a fighter at 18 or -18 stands just outside, and
    /// an unadjusted phrase would be cut off. Negative z is on the right. There the third case also
    /// covers the last 30% of the screen with an obstacle, while a right edge of 1 gives the
    /// obstacle no width.
    /// </summary>
    [Theory]
    [InlineData(18, 1)]
    [InlineData(-18, 1)]
    [InlineData(-18, 0.7f)]
    public void PhrasesStayInsideTheVisibleArea(float z, float rightEdge)
    {
        var camera = CreateCamera();
        CreateAvoidedArea(new GameObject("Screen").AddComponent<Canvas>(), new Vector2(rightEdge, 0));
        StaticData.SetHeadWord("1000001", "I'll remember that");
        var words = CreateFighter(new Vector3(0, 0, z)).GetComponentInChildren<HeadWord>(true)!;
        words.ShowWords("1000001");
        RunSeconds(0.1f);
        // Half the text's width along the camera's right axis leads from its middle to both ends.
        // Each end must lie between 0 and the free edge, in fractions of the screen.
        var (middle, half) = (words.myTextWord!.transform.position, camera.transform.right * (words.myTextWord.Measure().width / 2));
        Assert.InRange(camera.WorldToViewportPoint(middle - half).x, 0, rightEdge);
        Assert.InRange(camera.WorldToViewportPoint(middle + half).x, 0, rightEdge);
    }

    [Fact]
    public void EmotesCoverNeitherNamesNorScores()
    {
        Preferences.SetInt(CharacterMiscSet.NameModeKey, CharacterMiscSet.NamesMode);
        new GameObject("Match").AddComponent<GameMgr>();
        var camera = CreateCamera();
        var screen = new GameObject("Screen").AddComponent<Canvas>();
        var faces = Template.Load("UI/Controls/emotes.template").Instantiate(screen.transform);
        var score = CreateAvoidedArea(screen, new Vector2(0, 0.8f));
        var fighter = CreateFighter(Vector3.zero);
        fighter.info.base_info_name = "Pip";
        fighter.SetFrozen(true);
        RunSeconds(0.1f);
        var name = fighter.MiscSet!.HeadName!.myTextName!;
        // Moves the fighter through nearly the whole visible height of -10 to 10. The score fills
        // the screen from 80% upwards, which is from a height of 6, so near the end name and emote
        // must give way to it.
        for (var height = -8f; height < 9; height += 0.25f)
        {
            fighter.MoveHipTo(new Vector3(0, height, 0));
            fighter.GetComponentInChildren<HeadWord>(true)!.ShowWords("1");
            RunSeconds(0.7f);
            // Single also demands that the emote of the previous round is gone by now.
            var face = (RectTransform)faces.GetComponentsInChildren<EmojiPlayController>().Single().transform;
            var halfSize = name.Measure().size / 2;
            // The name is an object in the world, so its corners go through the camera to become
            // comparable with the parts of the canvas.
            var (low, high) = (camera.WorldToScreenPoint(name.transform.position - (Vector3)halfSize),
                camera.WorldToScreenPoint(name.transform.position + (Vector3)halfSize));
            (float Low, float High)[] positions = [(low.y, high.y), Heights(face), Heights(score)];
            Array.Sort(positions);
            // After sorting, each pair holds a part and the one below it. They may overlap by up
            // to one pixel.
            Assert.All(positions.Skip(1).Zip(positions), static pair => Assert.True(pair.First.Low > pair.Second.High - 1, $"{pair}"));
        }

        static (float Low, float High) Heights(RectTransform part) => (part.TransformPoint(part.rect.min).y, part.TransformPoint(part.rect.max).y);
    }

    [Fact]
    public void EmotesCoveringLocalFighterAreTransparent()
    {
        new GameObject("Match").AddComponent<GameMgr>();
        CreateCamera();
        var faces = Template.Load("UI/Controls/emotes.template").Instantiate(new GameObject("Screen").AddComponent<Canvas>().transform);
        // The camera looks along x, so an emote above the rival, who is 3 lower, appears in front
        // of the local fighter.
        var (own, rival) = (CreateFighter(Vector3.zero), CreateFighter(new Vector3(0, -3, 0)));
        (PlayerRootScript.self, own.info.id_in_room, rival.info.id_in_room) = (own, 1, 2);
        foreach (var fighter in (ReadOnlySpan<PlayerRootScript>)[own, rival])
        {
            fighter.SetFrozen(true);
            fighter.GetComponentInChildren<HeadWord>(true)!.ShowWords("1");
        }
        RunSeconds(0.5f);
        // The values are sorted, so this asks for one faded and one opaque emote without telling
        // whose is which. Once the local fighter has moved 6 aside, nothing covers it and both are
        // opaque.
        Assert.Equal([0.15f, 1], Opacities());
        own.MoveHipTo(new Vector3(0, 0, 6));
        RunSeconds(0.5f);
        Assert.Equal([1, 1], Opacities());

        float[] Opacities() => [.. faces.GetComponentsInChildren<EmojiPlayController>().Select(static face => face.GetComponent<CanvasGroup>()!.alpha).Order()];
    }

    [Fact]
    public void NamesMoveSmoothlyDuringJumps()
    {
        Preferences.SetInt(CharacterMiscSet.NameModeKey, CharacterMiscSet.NamesMode);
        new GameObject("Match").AddComponent<GameMgr>();
        CreateCamera();
        var fighters = Array.ConvertAll([0, 1], z =>
        {
            var fighter = CreateFighter(new Vector3(0, 0, z));
            fighter.info.base_info_name = "Pip";
            fighter.SetFrozen(true);
            return fighter;
        });
        RunSeconds(0.5f);
        var nameHeights = Array.ConvertAll(fighters, GetNameHeight);
        for (var height = -2f; height < 2; height += 0.2f)
        {
            Jump(height);
            var now = Array.ConvertAll(fighters, GetNameHeight);
            // The heights are relative to the head. While one fighter rises past the other, its
            // name has to make room, but neither name may shift by more than 0.2 per step against
            // its own head.
            Assert.All(now.Zip(nameHeights), static pair => Assert.InRange(Math.Abs(pair.First - pair.Second), 0, 0.2f));
            nameHeights = now;
        }

        // At the upper edge of the screen, the name only has room below the head.
        for (var jumps = 0; jumps < 3; jumps++)
        {
            Jump(8.5f);
            RunSeconds(0.5f);
            Assert.True(GetNameHeight(fighters[0]) < -2);
            Jump(5);
            RunSeconds(0.5f);
            // Returning to a height of 5 for half a second must not bring the name back above the
            // head. Otherwise it would flip with every jump. It changes sides only when the
            // fighter stays down longer, as in the second that follows the loop.
            Assert.True(GetNameHeight(fighters[0]) < -2);
        }
        RunSeconds(1);
        Assert.True(GetNameHeight(fighters[0]) > 0);

        void Jump(float height)
        {
            fighters[0].MoveHipTo(new Vector3(0, height, 0));
            RunSteps(1);
        }

        static float GetNameHeight(PlayerRootScript fighter) =>
            fighter.MiscSet!.HeadName!.myTextName!.transform.position.y - fighter.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.transform.position.y;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void BlockingEmotesHidesPhrasesOfOthers(bool isBlocked)
    {
        new GameObject("Settings").AddComponent<Settings>().blockFacial = isBlocked;
        var match = new GameObject("Match").AddComponent<GameMgr>();
        var (me, bot) = (CreateFighter(Vector3.zero), CreateFighter(new Vector3(0, 0, 3)));
        (PlayerRootScript.self, me.info.luuid, bot.info.luuid) = (me, 1, -1);
        match.characterAllList.AddRange([me, bot]);
        StaticData.SetHeadWord("1000001", "I'll remember that");
        Emotes.Send(1, "1000001");
        Emotes.Send(-1, "1000001");
        // The local fighter's own phrase appears in both cases. Blocking only silences the other
        // one.
        Assert.Equal((true, !isBlocked), (Speaks(me), Speaks(bot)));

        static bool Speaks(PlayerRootScript fighter) => fighter.GetComponentInChildren<HeadWord>(true)!.gameObject.activeSelf;
    }

    [Fact]
    public void ReappearingNamesStartAtTheHead()
    {
        Preferences.SetInt(CharacterMiscSet.NameModeKey, CharacterMiscSet.NamesMode);
        new GameObject("Match").AddComponent<GameMgr>();
        var winner = CreateFighter(Vector3.zero);
        winner.info.base_info_name = "Pip";
        RunSeconds(0.1f);
        winner.MiscSet!.ShowsOnlyCrown = true;
        winner.MoveHipTo(new Vector3(0, 0, 20));
        RunSteps(1);
        winner.MiscSet.ShowsOnlyCrown = false;
        // No step runs between showing the name and this check, so a name that glided over from
        // its old place at 0 would fail.
        Assert.Equal(20, winner.MiscSet.HeadName!.transform.position.z, 1f);
    }

    /// <summary>
    /// Creates a <see cref="CaptionObstacle"/>, which texts avoid. It reaches from a point, in fractions of the screen, to the upper right
    /// corner.
    /// </summary>
    private static RectTransform CreateAvoidedArea(Canvas screen, Vector2 from)
    {
        var area = new GameObject("Obstacle").AddComponent<RectTransform>();
        area.SetParent(screen.transform, false);
        area.anchorMin = from;
        area.anchorMax = Vector2.one;
        // With zero offsets the edges lie exactly on the anchors, so the area covers the given
        // fractions at any screen size.
        area.offsetMin = default;
        area.offsetMax = default;
        area.gameObject.AddComponent<CaptionObstacle>();
        return area;
    }

    private static Camera CreateCamera()
    {
        // Unity finds its main camera by this tag.
        var camera = new GameObject("Eye") { tag = "MainCamera" }.AddComponent<Camera>();
        camera.transform.position = new Vector3(-20, 0, 0);
        // Looking along positive x puts negative z on the right. The orthographic size of 10 shows
        // heights from -10 to 10 and, at 16:9, about 17.8 to each side.
        camera.transform.LookAt(Vector3.zero);
        (camera.orthographic, camera.orthographicSize, camera.aspect) = (true, 10, 16 / 9f);
        return camera;
    }

    /// <summary>
    /// Reads the objects' own switches, which don't depend on whether their parents are active.
    /// </summary>
    private static (bool Triangle, bool Names) GetVisibility(PlayerRootScript fighter) =>
        (fighter.MiscSet!.HeadTriangle!.activeSelf, fighter.MiscSet.HeadName!.gameObject.activeSelf);
}
