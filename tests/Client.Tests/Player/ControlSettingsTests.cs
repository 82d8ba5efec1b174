/*
 * Checks the settings for on-screen controls and keys, and which part of the game receives input.
 * Some tests read and write layouts as text; the others queue input in Game.input, run frames so
 * that it arrives, and ask KeyMap, a button or the emote wheel for the result. KeyMap is static
 * and saves its changes, so tests that change keys end with a reset.
 */
using Client.Hud;
using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.Player;

public sealed class ControlSettingsTests : FighterTest
{
    [Fact]
    public void OnScreenControlLayoutsRoundTrip()
    {
        // Positions are rounded to one decimal, so -420.04 comes back as -420. The size is written
        // with the digits of the float nearest to 0.8.
        var text = ControlLayout.Write([new(new Vector2(-420.04f, 135.56f), 1, 0.8f)]);
        Assert.Equal("""[{"pos":"(-420.0, 135.6)","alpha":1,"size":0.800000011920929}]""", text);
        Assert.Equal(new ControlPlacement(new Vector2(-420, 135.6f), 1, 0.8f), Assert.Single(ControlLayout.Read(text)));
    }

    /// <summary>
    /// Missing values become position 0, alpha 1 and size 1, even if the entry isn't an object.
    /// Unreadable numbers become 0: "7, x" still gives an x of 7, and "big" gives size 0.
    /// </summary>
    [Theory]
    [InlineData("""[{"alpha":0.5}]""", 0, 0, 0.5f, 1)]
    [InlineData("""[{"pos":"7, x","size":"big"}]""", 7, 0, 1, 0)]
    [InlineData("[3]", 0, 0, 1, 1)]
    public void OnScreenControlLayoutsMayBeIncomplete(string text, float x, float y, float alpha, float size) =>
        Assert.Equal(new ControlPlacement(new Vector2(x, y), alpha, size), ControlLayout.Read(text)[0]);

    /// <summary>
    /// Text that isn't a complete list gives no entries at all rather than an exception.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("""{"pos":"(1, 2)"}""")]
    [InlineData("[null, {")]
    public void InvalidOnScreenControlLayoutsAreIgnored(string text) => Assert.Empty(ControlLayout.Read(text));

    [Fact]
    public void ChangedKeysApplyAtOnceAndAreSaved()
    {
        KeyMap.Change(PlayerAction.Jump, 0, KeyCode.X);
        // X moves from the first to the second slot of the same action, so it is listed once and
        // doesn't count as shared. D is shared because it also walks right.
        KeyMap.Change(PlayerAction.Jump, 1, KeyCode.X);
        KeyMap.Change(PlayerAction.Shield, 0, KeyCode.D);
        // Reads the saved keys again, so the checks below fail if a change was only made in
        // memory.
        KeyMap.Load();
        Assert.Equal([KeyCode.UpArrow, KeyCode.X, KeyCode.Space], KeyMap.All[(int)PlayerAction.Jump].Keys);
        Assert.True(KeyMap.IsShared(KeyCode.D) && !KeyMap.IsShared(KeyCode.X));
        Game.input.Press(KeyCode.X);
        RunSeconds(0.02f);
        Assert.True(KeyMap.IsHeld(PlayerAction.Jump));
        KeyMap.Reset();
        // X is still pressed here, but after the reset it no longer belongs to the jump.
        Assert.False(KeyMap.IsHeld(PlayerAction.Jump));
    }

    [Fact]
    public void TypingDoesNotControlTheFighter()
    {
        new GameObject("events").AddComponent<EventSystem>();
        var field = new GameObject("field", typeof(RectTransform)).AddComponent<InputField>();
        RunSeconds(0.02f);
        Game.input.Press(KeyCode.D);
        // The field gets the focus before the frame in which the pressed key arrives.
        field.ActivateInputField();
        RunSeconds(0.02f);
        Assert.False(KeyMap.IsHeld(PlayerAction.Right));
        field.DeactivateInputField();
        // No frame runs in between: the key is still down and counts as soon as the field loses
        // the focus.
        Assert.True(KeyMap.IsHeld(PlayerAction.Right));
    }

    /// <summary>All taps but the first and the last are dropped: if they waited for later frames, so would all input after them.</summary>
    [Fact]
    public void RapidTapsDontDelayLaterInput()
    {
        CreateFighter(new Vector3(0, 0.1f, 0)).SetHasControl();
        Game.RunFrames();
        for (var tap = 0; tap < 20; tap++)
        {
            Game.input.Press(KeyCode.Space);
            Game.input.Release(KeyCode.Space);
        }
        Game.input.Press(KeyCode.D);
        // Five frames are far fewer than the 20 taps, so D arrives in time only if the taps don't
        // each take a frame.
        Game.RunFrames(5);
        Assert.True(KeyMap.IsHeld(PlayerAction.Right));
    }

    [Fact]
    public void ButtonReceivesClickAmongRapidAttacks()
    {
        CreateFighter(new Vector3(0, 0.1f, 0)).SetHasControl();
        var screen = new GameObject("Screen", typeof(Canvas), typeof(GraphicRaycaster), typeof(EventSystem)).transform;
        var (button, clicks) = (new GameObject("Button", typeof(RectTransform), typeof(Image)).AddComponent<Button>(), 0);
        button.transform.SetParent(screen, false);
        button.onClick!.AddListener(() => clicks++);
        Game.RunFrames(2);
        for (var i = 0; i < 20; i++)
        {
            // The eleventh of 20 clicks hits the button and the others hit empty space. It must
            // get through although it is neither the first nor the last.
            Game.input.Click(i == 10 ? button.transform.position : new Vector2(5, 5));
        }
        Game.RunFrames(10);
        // The button of the mouse must also be up at the end, or the fighter would go on
        // attacking.
        Assert.Equal((1, false), (clicks, Input.GetMouseButton(0)));
    }

    /// <summary>When Tab opens the emotes, it mustn't also select a button, which the next Return would press.</summary>
    [Theory]
    [InlineData(KeyCode.E, true)]
    [InlineData(KeyCode.Tab, false)]
    public void TabSelectsButtonsUnlessItOpensEmotes(KeyCode emoteKey, bool isSelected)
    {
        CreateFighter(new Vector3(0, 0.1f, 0)).SetHasControl();
        var screen = new GameObject("Screen", typeof(Canvas), typeof(GraphicRaycaster), typeof(EventSystem)).transform;
        new GameObject("Button", typeof(RectTransform), typeof(Image)).AddComponent<Button>().transform.SetParent(screen, false);
        KeyMap.Change(PlayerAction.Emote, 0, emoteKey);
        Game.RunFrames(2);
        Game.input.Press(KeyCode.Tab);
        Game.RunFrames();
        Assert.Equal(isSelected, EventSystem.current!.currentSelectedGameObject is not null);
        KeyMap.Reset();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ArrowKeysSelectEmotesWithoutWalking(bool isDead)
    {
        var fighter = CreateFighter(new Vector3(0, 0.1f, 0));
        fighter.SetHasControl();
        fighter.info.isNotAlive = isDead;
        var canvas = new GameObject("Canvas", typeof(Canvas));
        var wheel = Template.Load("UI/Controls/emotes.template").Instantiate(canvas.transform).GetComponent<EmoteWheel>()!;
        // Keeps the pointer in a corner, so that it doesn't select an emote when the wheel opens.
        Game.input.MoveMouse(new Vector2(5, 5));
        RunSeconds(0.1f);
        Game.input.Press(KeyCode.E);
        RunSeconds(0.1f);
        // A selected emote is recognized by its scale, which is above 1.
        Assert.DoesNotContain(wheel.Faces.Concat(wheel.Words), static emote => emote.localScale.x > 1);
        Game.input.Press(KeyCode.RightArrow);
        RunSeconds(0.1f);
        Assert.True(wheel.Faces[2].localScale.x > 1);
        // The arrow key is still down, but while the wheel is open it only selects. Once E is
        // released, the same key press makes the fighter walk.
        Assert.False(KeyMap.IsHeld(PlayerAction.Right));
        Game.input.Release(KeyCode.E);
        RunSeconds(0.1f);
        Assert.True(KeyMap.IsHeld(PlayerAction.Right));
    }

    [Fact]
    public void MouseSelectsAnyOfTheEmotes()
    {
        CreateFighter(new Vector3(0, 0.1f, 0)).SetHasControl();
        var canvas = new GameObject("Canvas", typeof(Canvas));
        var wheel = Template.Load("UI/Controls/emotes.template").Instantiate(canvas.transform).GetComponent<EmoteWheel>()!;
        // Adds a ninth face in a place of its own, so that the selection can't rely on a fixed
        // number of faces.
        var ninth = Object.Instantiate(wheel.Faces[7], wheel.Wheel!)!;
        ninth.anchoredPosition = new(-43, 104);
        wheel.Faces = [.. wheel.Faces, ninth];
        Game.input.Press(KeyCode.E);
        RunSeconds(0.1f);
        foreach (var emote in wheel.Faces.Concat(wheel.Words.Where(static word => word.gameObject.activeSelf)))
        {
            // Without a camera, world positions on this canvas are already screen positions.
            Game.input.MoveMouse(RectTransformUtility.WorldToScreenPoint(null, emote.position));
            RunSeconds(0.1f);
            // Expects exactly one enlarged emote, so the one selected before must have shrunk
            // again.
            Assert.Equal([emote], wheel.Faces.Concat(wheel.Words).Where(static emote => emote.localScale.x > 1));
        }
    }
}
