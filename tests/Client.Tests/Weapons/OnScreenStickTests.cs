/*
 * Pulls the on-screen sticks and buttons with simulated fingers, and checks the shots, throws,
 * punches, jumps and emotes that result. The constructor builds a screen with the controls and an
 * armed fighter before each test; the tests then reach the controls through their static ins
 * fields. Some tests call the pointer methods of a stick directly through Pull, others move
 * fingers and the mouse in Game.input so that events take their normal way. At turns a place on a
 * control into screen coordinates for both, and GetAngle turns the resulting aim back into
 * degrees.
 */
using Client.Data;
using Client.Hud;
using Client.Player;
using Client.Ui;
using Client.Weapons;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.Weapons;

/// <summary>The on-screen sticks, pulled by a finger. Positions are relative to the middle of a stick.</summary>
public sealed class OnScreenStickTests : WeaponTest
{
    private readonly PlayerRootScript _fighter;

    public OnScreenStickTests()
    {
        UIMovementUI.IsVisibilitySettingIgnored = true;
        var canvas = new GameObject("Screen", typeof(Canvas), typeof(UICamera), typeof(GraphicRaycaster), typeof(EventSystem));
        canvas.layer = ConstLayers.UI;
        Template.Load("UI/Controls/controls.template").Instantiate(canvas.transform);
        _fighter = CreatePlayer(Vector3.zero, 0, 1);
        _fighter.SetHasControl();
        // Otherwise the fighter would aim straight ahead, as with the keyboard, since only the sticks know of the finger.
        _fighter.GetComponent<LocalControls>()!.enabled = false;
        _fighter.isLookRightNow = true;
        RunSeconds(1);
    }

    /// <summary>
    /// The numbers are stored in the preferences as they are, so they must match the modes that the
    /// sticks read from there.
    /// </summary>
    public enum Cancel
    {
        None = 0,
        ByButton = 1,
        ByDistance = 2,
    }

    /// <summary>
    /// The path holds pairs of right and up. With ByButton, a pull to (80, 60) fires, but coming
    /// back to (10, 0) before letting go cancels, while a tap without a pull fires. With
    /// ByDistance, 80 still fires and 300 is too far. A shot takes the ammunition from 12 to 11.
    /// </summary>
    [Theory]
    [InlineData(Cancel.ByButton, true, 0, 0)]
    [InlineData(Cancel.ByButton, true, 80, 60)]
    [InlineData(Cancel.ByButton, true, 300, 0)]
    [InlineData(Cancel.ByButton, false, 80, 60, 10, 0)]
    [InlineData(Cancel.ByDistance, false, 300, 0)]
    [InlineData(Cancel.ByDistance, true, 80, 0)]
    [InlineData(Cancel.None, true, 300, 0)]
    public void ShotsCanBeCanceled(Cancel mode, bool fires, params int[] path)
    {
        var stick = FireJoyStick.ins!;
        Pull(stick, mode, path);

        Assert.Equal(fires ? 11 : 12, _fighter.aggress.bulletNumLeft);
    }

    [Fact]
    public void StickSizeDoesNotChangeTheCancelDistance()
    {
        var stick = FireJoyStick.ins!;
        // At measures in the stick's own units, so at half size a pull of 300 covers only half the
        // way on the screen. That must not cancel, although 300 does at full size.
        stick.transform.localScale = Vector3.one / 2;
        Pull(stick, Cancel.ByDistance, 300, 0);

        Assert.Equal(11, _fighter.aggress.bulletNumLeft);
    }

    [Theory]
    [InlineData(true, 0, 8)]
    [InlineData(true, 60, 45)]
    [InlineData(false, 300, 0)]
    public void ReleasingThrowsUnlessCanceled(bool throws, int pull, int degrees)
    {
        var stick = ThrowJoyStick.ins!;
        // Splits the pull evenly into right and up: 60 becomes (42, 42), which is 45 degrees. A
        // pull of 0 still throws, at 8 degrees.
        Pull(stick, Cancel.ByDistance, (int)(pull * 0.7071f), (int)(pull * 0.7071f));

        Assert.Equal(throws ? 0 : 1, _fighter.aggress.WeaponId);
        if (throws)
        {
            Assert.Equal(degrees, GetAngle(_fighter.aggress.miaTargetTransform!.forward), 1.5f);
        }
    }

    [Fact]
    public void TutorialGuidesThrows()
    {
        var stick = ThrowJoyStick.ins!;
        // Only throws between 20 and 70 degrees are accepted; they all go at 45.
        stick.SetGuideForceMoveAngle(20, 70, 45);
        // This is about 84 degrees, outside the accepted range, so the weapon stays in hand and
        // can be used for the next try.
        Pull(stick, Cancel.None, 10, 90);
        Assert.Equal(1, _fighter.aggress.WeaponId);

        // This is about 30 degrees, which is accepted, but the throw goes at 45.
        Pull(stick, Cancel.None, 90, 52);
        Assert.Equal(0, _fighter.aggress.WeaponId);
        Assert.Equal(45, GetAngle(_fighter.aggress.miaTargetTransform!.forward), 1.5f);
    }

    /// <summary>The mouse pointer is on the stick then, and isn't meant as a target.</summary>
    [Fact]
    public void ShortPullsPunchInTheirDirection()
    {
        // The constructor switched this off. Here the mouse must be able to interfere, since the
        // test is about the stick winning over it.
        _fighter.GetComponent<LocalControls>()!.enabled = true;
        _fighter.aggress.GiveupArm();
        Game.input.MoveMouse(At(FireJoyStick.ins!, 0, 0));
        Game.input.Press(KeyCode.Mouse0);
        RunSeconds(0.02f);
        Game.input.MoveMouse(At(FireJoyStick.ins!, -40, 40));
        RunSeconds(0.04f);
        Game.input.Release(KeyCode.Mouse0);
        // The player runs on at once.
        Game.input.MoveMouse(At(JoyStick.ins!, 60, 0));
        Game.input.Press(KeyCode.Mouse0);
        RunSeconds(0.1f);
        // A pull to (-40, 40) is 135 degrees. The punch has to keep that direction although the
        // pointer is on the other stick by now.
        Assert.Equal(135, GetAngle(_fighter.aggress.miaTargetTransform!.forward), 1.5f);
    }

    /// <summary>The first finger on the screen also is the mouse, which aims again when it is lifted.</summary>
    [Fact]
    public void SecondFingerKeepsAimingWhenTheFirstIsLifted()
    {
        _fighter.GetComponent<LocalControls>()!.enabled = true;
        Game.input.MoveMouse(At(JoyStick.ins!, 0, 0));
        Game.input.Press(KeyCode.Mouse0);
        RunSeconds(0.1f);
        Game.input.AddFinger(1, At(FireJoyStick.ins!, 0, 0));
        RunSeconds(0.1f);
        Game.input.MoveFinger(1, At(FireJoyStick.ins!, -60, 60));
        // Lifted in the same moment as the other finger moves, with no time in between. The aim
        // must then stay with the second finger until it fires on being lifted.
        Game.input.Release(KeyCode.Mouse0);
        RunSeconds(0.5f);
        Game.input.LiftFinger(1);
        RunSeconds(0.1f);
        Assert.Equal(11, _fighter.aggress.bulletNumLeft);
        Assert.Equal(135, GetAngle(_fighter.aggress.miaTargetTransform!.forward), 1.5f);
    }

    /// <summary>The finger on the move stick came first, so it also is the mouse.</summary>
    [Fact]
    public void RunnersPunchAheadAfterTheyStop()
    {
        _fighter.GetComponent<LocalControls>()!.enabled = true;
        RunSeconds(0.1f);
        Game.input.MoveMouse(At(JoyStick.ins!, -60, 0));
        Game.input.Press(KeyCode.Mouse0);
        RunSeconds(0.5f);
        Game.input.MoveMouse(At(JoyStick.ins!, 0, 0));
        RunSeconds(0.3f);
        Game.input.AddFinger(1, At(FireJoyStick.ins!, 0, 0));
        RunSeconds(0.1f);
        // The same direction can come out as 180 or as -180, depending on the sign of a tiny
        // height, so the sign is dropped.
        Assert.Equal(180, Math.Abs(GetAngle(_fighter.aggress.miaTargetTransform!.forward)), 1.5f);
    }

    [Fact]
    public void JumpsEndWhenTheirFingerIsLiftedWhileAnotherAims()
    {
        Game.input.AddFinger(1, At(JumpBtn.ins!, 0, 0));
        RunSeconds(0.1f);
        Game.input.AddFinger(2, At(FireJoyStick.ins!, 0, 0));
        RunSeconds(0.1f);
        Assert.True(MobileInput.ins!.JumpPressed);
        // Only the first finger goes up. The second still rests on the fire stick and must not
        // keep the jump alive.
        Game.input.LiftFinger(1);
        RunSeconds(0.1f);
        Assert.False(MobileInput.ins.JumpPressed);
    }

    [Fact]
    public void FingersSlideFromTheirButtonToAnEmote()
    {
        var wheel = Template.Load("UI/Controls/emotes.template").Instantiate(FireJoyStick.ins!.transform.root).GetComponent<EmoteWheel>()!;
        Game.input.AddFinger(1, At(Object.FindObjectOfType<EmoteButton>()!, 0, 0));
        RunSeconds(0.1f);
        // The finger never leaves the screen between the button and the emote, so the wheel has to
        // notice it without a new press. Exactly the touched emote may be enlarged.
        Game.input.MoveFinger(1, At(wheel.Faces[2], 0, 0));
        RunSeconds(0.1f);
        Assert.Equal([wheel.Faces[2]], wheel.Faces.Concat(wheel.Words).Where(static emote => emote.localScale.x > 1));
        Game.input.LiftFinger(1);
        RunSeconds(0.1f);
        Assert.False(wheel.Wheel!.gameObject.activeSelf);
    }

    [Theory]
    [InlineData("Match/Hud.template", "SoulTip")]
    [InlineData("UI/Panel/UIPanelBattle/UIPanelBattle.template", "Waiting")]
    [InlineData("UI/Panel/UIPanelWatch/UIPanelWatch.template", "Bar")]
    public void ControlsDontCoverHints(string template, string name)
    {
        var controls = MobileInput.ins!.transform;
        controls.root.gameObject.AddComponent<CanvasScaler>();
        RunSeconds(0.1f);
        var screen = (RectTransform)Template.Load(template).Instantiate(controls.parent).transform;
        // What is over a level has a screen of its own in the game.
        (screen.anchorMin, screen.anchorMax, screen.sizeDelta) = (Vector2.zero, Vector2.one, Vector2.zero);
        var hint = GetArea((RectTransform)screen.Find(name)!);
        // Hidden controls may lie over the hint; only active ones count.
        Assert.DoesNotContain(controls.Cast<RectTransform>(), control => control.gameObject.activeSelf && GetArea(control).Overlaps(hint));

        // Converts two opposite corners to world coordinates, because the hint and the controls
        // have different parents and their own rectangles can't be compared.
        static Rect GetArea(RectTransform element)
        {
            Vector2 low = element.TransformPoint(element.rect.min);
            return new Rect(low, (Vector2)element.TransformPoint(element.rect.max) - low);
        }
    }

    /// <summary>Both buttons are hidden during the touch, and come back when the player isn't the boss any more.</summary>
    [Fact]
    public void BecomingABossReleasesThrowAndJump()
    {
        MobileInput.ins!.OnJumpPressed();
        ThrowJoyStick.ins!.OnPointerDown(new PointerEventData(null) { position = At(ThrowJoyStick.ins, 60, 0) });
        // No finger is lifted before this call, so the change itself has to release both. A button
        // that is hidden while pressed would otherwise still count as pressed later.
        _fighter.ChangeToBoss();
        Assert.False(MobileInput.ins.JumpPressed || ThrowJoyStick.ins.IsDown);
    }

    /// <summary>
    /// Gives 0 for an aim to the right (negative z), 90 for straight up and 180 or -180 for the
    /// left. An aim of (0, 1, -1) gives 45.
    /// </summary>
    private static float GetAngle(Vector3 aim) => MathF.Atan2(aim.y, -aim.z) * Mathf.Rad2Deg;

    /// <summary>
    /// Presses in the middle of the stick, visits each point of the path for 0.2 seconds and lets
    /// go at the last one. The mode has to be stored and read by the stick before the press. The
    /// path needs an even number of values, as they are used in pairs; an empty one is a tap.
    /// </summary>
    private void Pull<T>(T stick, Cancel mode, params int[] path) where T : AimStick<T>
    {
        Preferences.SetInt("OperationCancelFire", (int)mode);
        stick.SyncCancelFireMode();
        var finger = new PointerEventData(null) { position = At(stick, 0, 0) };
        stick.OnPointerDown(finger);
        for (var i = 0; i < path.Length; i += 2)
        {
            finger.position = At(stick, path[i], path[i + 1]);
            stick.OnDrag(finger);
            RunSeconds(0.2f);
        }
        stick.OnPointerUp(finger);
        RunSeconds(0.1f);
    }

    /// <summary>
    /// Starts from the centre of the rectangle, not from the pivot, which may be elsewhere. The
    /// offset is in the control's own units and so grows and shrinks with it. The control must have
    /// a RectTransform and be inside a canvas.
    /// </summary>
    private static Vector2 At(Component stick, float right, float up) =>
        RectTransformUtility.WorldToScreenPoint(stick.GetComponentInParent<Canvas>()!.rootCanvas!.worldCamera,
            stick.transform.TransformPoint(((RectTransform)stick.transform).rect.center + new Vector2(right, up)));
}
