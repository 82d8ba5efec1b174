/*
 * Checks how keys, mouse and the on-screen stick become a fighter's movement, aim and actions. The
 * constructor puts a controlled fighter on the floor for each test. Most tests then send input
 * through Game.input or a JoyStick and run the game until it reaches playerOpt; a few switch
 * LocalControls off and write playerOpt themselves, since it would otherwise overwrite their
 * values. CreateStick and Pull stand in for the screen and the finger.
 */
using Client.Data;
using Client.Player;
using EngineApi.EventSystems;

namespace Client.Tests.Player;

public sealed class ControlsTests : FighterTest
{
    /// <summary>
    /// The fighter that has control when a test begins.
    /// </summary>
    private readonly PlayerRootScript _me;

    public ControlsTests()
    {
        _me = CreateFighter(new Vector3(0, 0.1f, 0));
        _me.SetHasControl();
        // Lets the fighter drop the last 0.1 units and come to rest, so that tests start from the
        // ground.
        RunSeconds(1);
    }

    /// <summary>A falling player presses the jump key or pushes the stick up, some physics steps before landing. A first fall times the landing.</summary>
    [Theory]
    [InlineData(5, 0, true)]
    [InlineData(5, 1, true)]
    [InlineData(12, 0, false)]
    public void JumpsAreBufferedBeforeLanding(int early, float stickY, bool jumps)
    {
        _me.GetComponent<LocalControls>()!.enabled = false;
        var landingStep = 0;
        // Counts the steps until the fighter has landed, which the time since its last ground
        // contact shows.
        Fall(() => landingStep = _me.info.timeForPlayerTouchTerrained > 0.2f ? landingStep + 1 : landingStep);
        var (step, jumped) = (0, false);
        _me.Jumped += () => jumped = true;
        // Presses for one step only, 5 or 12 steps before the landing, which is 0.1 or 0.24
        // seconds. The step is increased in the last argument, after both comparisons have used
        // the same value.
        Fall(() => _me.playerOpt.input = new MoveInput(0, step == landingStep - early ? stickY : 0, step++ == landingStep - early && stickY == 0));
        Assert.Equal(jumps, jumped);

        // Both falls start alike and skip the same 15 steps, so that step numbers of the first
        // also fit the second.
        void Fall(Action afterStep)
        {
            _me.MoveHipTo(new Vector3(0, 6, 0));
            RunSteps(15);
            RunSeconds(1.5f, afterStep);
        }
    }

    /// <summary>A snake isn't ground, but fighters shouldn't be stuck on one for seconds. A snake in mid-air doesn't help those who fall.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FightersCanJumpOffLyingSnakes(bool isLying)
    {
        _me.GetComponent<LocalControls>()!.enabled = false;
        var snake = Template.Load("oldres/Templates/Game/Snake.template").Instantiate();
        snake.transform.position = new Vector3(0, 6, 0);
        // Kinematic parts stay in the air, so both cases differ only in the box below the snake.
        Array.ForEach(snake.GetComponentsInChildren<Rigidbody>(), static part => part.isKinematic = true);
        if (isLying)
        {
            CreateBox(new Vector3(0, 5.4f, 0), new Vector3(4, 0.3f, 0.3f));
        }
        _me.MoveHipTo(new Vector3(0, 9, 0));
        RunSeconds(0.25f);
        var takeoffHeight = 0f;
        _me.Jumped += () => takeoffHeight = Math.Max(takeoffHeight, _me.hipRig.position.y);
        RunSeconds(0.6f, () => _me.playerOpt.input = new MoveInput(0, 0, true));
        // The snake is at height 6 and the floor at 0, so a takeoff above 5 can't be one from the
        // floor.
        Assert.Equal(isLying, takeoffHeight > 5);
    }

    /// <summary>
    /// Within 30 degrees of an axis only that axis counts, and between them both do. For example,
    /// 60.1 is 29.9 degrees from straight up and gives no sideways movement, while 59 is 31 degrees
    /// away and gives a diagonal.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(60.1f, 0, 1)]
    [InlineData(59, 1, 1)]
    [InlineData(90, 0, 1)]
    [InlineData(150, -1, 0)]
    [InlineData(180, -1, 0)]
    [InlineData(225, -1, -1)]
    [InlineData(270, 0, -1)]
    [InlineData(330, 1, 0)]
    public void SticksHaveEightDirections(float angle, int x, int y)
    {
        // SinCos returns the sine first, so the upward part comes before the sideways part.
        var (up, right) = MathF.SinCos(angle * Mathf.Deg2Rad);
        Assert.Equal(new StickReading(x, y), StickReading.FromPull(new Vector2(right, up), angle, 30, 30, canRise: true));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1000)]
    public void KeysWalkCrouchJumpAndPunch(int daysSinceStart)
    {
        // After 1000 days, a float holding the time in seconds could only change in steps of 8,
        // too coarse for timing a punch or a jump.
        Game.AdvanceClock(daysSinceStart);
        Game.input.Press(KeyCode.D);
        Game.input.Press(KeyCode.S);
        RunSeconds(0.1f);
        Assert.Equal((1, -1), (_me.playerOpt.StickX, _me.playerOpt.StickY));
        Game.input.Release(KeyCode.D);
        Game.input.Release(KeyCode.S);
        Game.input.Press(KeyCode.J);
        RunSeconds(0.1f);
        Assert.True(_me.aggress.GetAggressStatus());
        // The frame in which a key is pressed already shows its effect.
        Game.input.Press(KeyCode.Space);
        RunSteps(1);
        Assert.True(_me.hipRig.velocity.y > 5);
    }

    /// <summary>Keyboard players have no other indication of the cooldown.</summary>
    [Fact]
    public void EarlyShieldRequestsShowTheCooldown()
    {
        RaiseShield();
        Assert.True(_me.playerDefence.isDefence);
        RunSeconds(4.5f);
        Assert.Null(_me.GetComponentInChildren<HeadWord>());
        RaiseShield();
        var words = _me.GetComponentInChildren<HeadWord>()!;
        Assert.Equal("🛡 6", words.myTextWord!.text);
        // Words that a player says take precedence: another early request mustn't replace them
        // with the cooldown.
        StaticData.SetHeadWord("1000001", "I'll remember that");
        words.ShowWords("1000001");
        RaiseShield();
        Assert.Equal("I'll remember that", words.myTextWord!.text);

        // Releases the key again, so that the next call is a new press.
        void RaiseShield()
        {
            Game.input.Press(KeyCode.F);
            RunSteps(2);
            Game.input.Release(KeyCode.F);
        }
    }

    /// <summary>The ammunition is shown when only three shots remain: for a new sniper rifle, after the first shot.</summary>
    [Fact]
    public void KeyboardPlayersSeeTheLastShots()
    {
        ResourcesMgr.EnsureLoaders();
        _me.aggress.AssignArmer(5);
        RunSeconds(1.1f);
        Assert.Null(_me.GetComponentInChildren<HeadWord>());
        Game.input.Press(KeyCode.J);
        RunSteps(3);
        Assert.Equal("🎯 3", _me.GetComponentInChildren<HeadWord>()!.myTextWord!.text);
    }

    [Fact]
    public void MouseAimsOnlyAfterMoving()
    {
        new GameObject("Camera", typeof(Camera)).tag = "MainCamera";
        // The pointer has a position before the other fighter gets control. This alone mustn't
        // count as aiming, so its aim is still the one for keys.
        Game.input.MoveMouse(new Vector2(3, 5));
        Game.RunFrames();
        var other = CreateFighter(new Vector3(0, 0.1f, 8));
        other.SetHasControl();
        RunSeconds(0.1f);
        var ahead = other.playerOpt.aim;
        Assert.Equal(KeyAim.GetAim(other), ahead);
        Game.input.MoveMouse(new Vector2(300, 500));
        RunSeconds(0.1f);
        Assert.NotEqual(ahead, other.playerOpt.aim);
    }

    [Fact]
    public void ControlsPassToTheNextFighter()
    {
        var other = CreateFighter(new Vector3(0, 0.1f, 8));
        other.gameObject.AddComponent<LocalPlayer>();
        Game.input.Press(KeyCode.D);
        RunSeconds(0.5f);
        Assert.Equal((false, 0, true, 1), (PlayerRootScript.IsSelf(_me), _me.playerOpt.StickX, PlayerRootScript.IsSelf(other), other.playerOpt.StickX));
        // Walking right reduces z, from 8 to less than 7.
        Assert.True(other.hipRig.position.z < 7);
        other.SetHasControl(false);
        // D is still pressed, but a fighter that loses control must stop.
        Assert.Equal((null, 0), (PlayerRootScript.self, other.playerOpt.StickX));
    }

    [Fact]
    public void StickHasDeadZoneAndForcedMovesOverrideKeys()
    {
        var stick = CreateStick();
        // A pull of 9 is within the dead zone, one of 40 is outside.
        Pull(stick, new Vector2(9, 0));
        Assert.Equal(0, stick.StickX);
        Pull(stick, new Vector2(40, 3));
        RunSeconds(0.1f);
        Assert.Equal((1, 1), (stick.StickX, _me.playerOpt.StickX));
        // The forced value replaces both the pulled stick and the key for the opposite direction,
        // until StopForceX.
        stick.ForceMoveX(-0.5f);
        Game.input.Press(KeyCode.D);
        RunSeconds(0.1f);
        Assert.Equal((-0.5f, -0.5f), (stick.StickX, _me.playerOpt.StickX));
        Game.input.Release(KeyCode.D);
        stick.StopForceX();
        stick.OnPointerUp(null);
        Assert.Equal((0, false), (stick.StickX, stick.mIsDown));
    }

    [Theory]
    [InlineData(false, 1, 0)]
    [InlineData(true, 0, 1)]
    public void OnlyFlyingFightersGoStraightUp(bool flies, float x, float y)
    {
        var stick = CreateStick();
        _me.flyAble = flies;
        // This pull is almost straight up. A walking fighter only follows its small part to the
        // right, a flying one only goes up.
        Pull(stick, new Vector2(1, 40));
        Assert.Equal((x, y), (stick.StickX, stick.StickY));
    }

    [Fact]
    public void RepositionedSticksStayInPlaceWhenReset()
    {
        var stick = CreateStick();
        // Keeps the new position, which the reset has to return to instead of the one at creation.
        var position = stick.transform.position += new Vector3(0, 30, 40);
        stick.ResetJoyStick();
        Assert.Equal(position, stick.transform.position);
    }

    /// <summary>
    /// Without sideways input the aim decides, and right is towards smaller z. Sideways input
    /// overrules the aim, as in the last case.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, true)]
    [InlineData(1, 0, false)]
    [InlineData(1, 1, true)]
    public void FlyingFightersFaceTheirAimOrDirection(float aim, int stickX, bool isLookingRight)
    {
        _me.GetComponent<LocalControls>()!.enabled = false;
        _me.flyAble = true;
        _me.playerOpt.aim = Quaternion.LookRotation(new Vector3(0, 0, aim));
        _me.playerOpt.input = new MoveInput(stickX, 1, false);
        RunSeconds(0.1f);
        Assert.Equal(isLookingRight, _me.isLookRightNow);
    }

    [Fact]
    public void StickPulledDownBeforeJumpIsIgnoredInAir()
    {
        var stick = CreateStick();
        Pull(stick, new Vector2(0, -40));
        RunSeconds(0.2f);
        Assert.Equal(-1, stick.StickY);
        _me.Jump(true, false);
        _me.Jump(false, false);
        RunSeconds(0.1f);
        // The finger still pulls down. Only letting go and pulling again makes the direction count
        // in the air.
        Assert.Equal(0, stick.StickY);
        stick.OnPointerUp(null);
        RunSeconds(0.02f);
        Pull(stick, new Vector2(0, -40));
        Assert.Equal(-1, stick.StickY);
    }

    [Fact]
    public void OnePushOfTheStickIsOneJump()
    {
        var stick = CreateStick();
        // Has to follow CreateStick, which switches this off.
        DevConfig.EnableJump = true;
        Pull(stick, new Vector2(0, 40));
        var (jumps, speed, steps) = (0, 0f, 0);
        RunSeconds(4, () =>
        {
            if (++steps % 10 == 0)
            {
                // No finger is quite still.
                stick.OnDrag(new PointerEventData(null) { position = Middle + new Vector2(0, 40) });
            }
            var now = _me.hipRig.velocity.y;
            // A jump is a gain of more than 8 in upward speed within one step. Comparing with the
            // previous step counts each takeoff once.
            jumps += now > speed + 8 ? 1 : 0;
            speed = now;
        });
        Assert.Equal(1, jumps);
    }

    [Fact]
    public void DisabledJumpButtonKeepsItsState()
    {
        var button = new GameObject("Input").AddComponent<MobileInput>();
        button.GuideModeDisableJump(0.5f);
        RunSeconds(0.3f);
        // The second call comes after 0.3 seconds and must prolong the pause: at 0.6 seconds the
        // button is still disabled, at 0.9 it works again.
        button.GuideModeDisableJump(0.5f);
        RunSeconds(0.3f);
        button.OnJumpPressed();
        Assert.False(button.JumpPressed);
        RunSeconds(0.3f);
        button.OnJumpPressed();
        button.canUse = false;
        button.OnJumpUnPressed();
        // While the button can't be used, releasing it is ignored too, so it stays pressed.
        Assert.True(button.JumpPressed);
    }

    /// <summary>
    /// The centre of the screen is also where a new stick lies, so pointer positions are given
    /// relative to it.
    /// </summary>
    private static Vector2 Middle => new Vector2(Screen.width, Screen.height) / 2;

    private JoyStick CreateStick()
    {
        DevConfig.EnableJump = false;
        var canvas = new GameObject("Screen", typeof(Canvas));
        canvas.GetComponent<Canvas>()!.worldCamera = new GameObject("Eye").AddComponent<Camera>();
        canvas.GetComponent<Canvas>()!.worldCamera!.orthographic = true;
        canvas.GetComponent<Canvas>()!.renderMode = RenderMode.ScreenSpaceCamera;
        var stick = new GameObject("Stick", typeof(RectTransform)).AddComponent<JoyStick>();
        stick.transform.SetParent(canvas.transform, false);
        RunSeconds(0.1f);
        return stick;
    }

    /// <summary>
    /// Only puts the finger down, which sets the stick at once. It stays pulled until OnPointerUp.
    /// </summary>
    private static void Pull(JoyStick stick, Vector2 direction)
    {
        stick.OnPointerDown(new PointerEventData(null) { position = Middle + direction });
    }
}
