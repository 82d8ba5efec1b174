/*
 * Tests how queued input events are spread over frames so that the game misses none of them.
 * Events go into the host's input in the order in which they happen, and RunFrames then applies as
 * many as fit into one frame, leaving others for the next. The static Input class shows the state
 * of the current frame, which the tests read between the runs. Other tests cover physics steps,
 * touches and scripted input.
 */
using EngineApi.EventSystems;

namespace EngineApi.Tests.InputTests;

public sealed class InputTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose()
    {
        // The handler is static and would outlive the test that has set it.
        EventSystem.isGameKey = null;
        _host.Dispose();
    }

    private sealed class PhysicsPressCounter : ScriptBehaviour
    {
        public int downs, ups;

        /// <summary>
        /// Physics steps don't match frames: a short frame may have none and a long one several.
        /// The counts show whether a press is lost or seen twice between them.
        /// </summary>
        protected internal override void FixedUpdate()
        {
            downs += Input.GetKeyDown(KeyCode.Space) ? 1 : 0;
            ups += Input.GetKeyUp(KeyCode.Space) ? 1 : 0;
        }
    }

    [Fact]
    public void TapWithinFrameIsReleasedInNextFrame()
    {
        _host.input.Press(KeyCode.Escape);
        // Both events arrive before the first frame. The release has to wait for the second, or
        // the game would not see the key held.
        _host.input.Release(KeyCode.Escape);
        _host.RunFrames();
        Assert.Equal((true, true, false), (Input.GetKeyDown(KeyCode.Escape), Input.GetKey(KeyCode.Escape), Input.backKeyUp));
        _host.RunFrames();
        Assert.Equal((false, false, true), (Input.GetKeyDown(KeyCode.Escape), Input.GetKey(KeyCode.Escape), Input.backKeyUp));
        _host.RunFrames();
        Assert.False(Input.backKeyUp);
    }

    [Fact]
    public void ModifierStaysHeldForKeyInSameFrame()
    {
        _host.input.Press(KeyCode.LeftControl);
        _host.RunFrames();
        _host.input.Press(KeyCode.Z);
        // The release comes after Z but before the frame. It is put off, so that the game sees Z
        // together with Control.
        _host.input.Release(KeyCode.LeftControl);
        _host.RunFrames();
        Assert.Equal((true, true), (Input.GetKeyDown(KeyCode.Z), Input.GetKey(KeyCode.LeftControl)));
        _host.RunFrames();
        Assert.False(Input.GetKey(KeyCode.LeftControl));
    }

    [Fact]
    public void LetterOfAttackKeyHoldsUpNoTurnInSameFrame()
    {
        // Every key counts as one of the game's. The typed letter then doesn't put off the release
        // that follows it, and the right arrow is up in the same frame in which J goes down.
        EventSystem.isGameKey = static _ => true;
        _host.input.Press(KeyCode.RightArrow);
        _host.RunFrames();
        _host.input.Press(KeyCode.LeftArrow);
        _host.input.Press(KeyCode.J);
        _host.input.Type("j");
        _host.input.Release(KeyCode.RightArrow);
        _host.RunFrames();
        Assert.Equal((true, false), (Input.GetKeyDown(KeyCode.J), Input.GetKey(KeyCode.RightArrow)));
    }

    [Fact]
    public void DragWithinFrameStartsAtPressPosition()
    {
        var (from, to) = (new Vector2(10, 20), new Vector2(300, 20));
        _host.input.MoveMouse(from);
        _host.input.Press(KeyCode.Mouse0);
        _host.input.MoveMouse(to);
        _host.input.Release(KeyCode.Mouse0);
        // The last move waits too. The three frames show the place of the press, that of the
        // release and finally this one.
        _host.input.MoveMouse(from);
        _host.RunFrames();
        Assert.Equal((true, from), (Input.GetKeyDown(KeyCode.Mouse0), Input.mousePosition));
        _host.RunFrames();
        Assert.Equal((true, to), (Input.GetKeyUp(KeyCode.Mouse0), Input.mousePosition));
        _host.RunFrames();
        Assert.Equal(from, Input.mousePosition);
    }

    [Theory]
    [InlineData(0.004f)]
    [InlineData(0.02f)]
    [InlineData(0.09f)]
    public void PhysicsStepsSeeEachPressOnceAtAnyFrameRate(float frame)
    {
        var counter = new GameObject("w").AddComponent<PhysicsPressCounter>();
        for (var i = 0; i < 5; i++)
        {
            _host.input.Press(KeyCode.Space);
            // Key down and key up last about 0.1 s each: with frames of 0.09 s that is one frame,
            // since the quotient of 1.1 is cut.
            _host.RunFrames((int)(0.1f / frame), frame);
            _host.input.Release(KeyCode.Space);
            _host.RunFrames((int)(0.1f / frame), frame);
        }
        Assert.Equal((5, 5), (counter.downs, counter.ups));
    }

    [Theory]
    [InlineData(KeyCode.Space, true, 5)]
    [InlineData(KeyCode.Mouse0, true, 5)]
    // Where nothing is dropped, each of the 30 presses counts.
    [InlineData(KeyCode.Space, false, 30)]
    [InlineData(KeyCode.Mouse0, false, 30)]
    public void QueuedRapidPressesCanBeDropped(KeyCode key, bool dropsPresses, int minPresses)
    {
        var presses = 0;
        for (var i = 0; i < 100; i++)
        {
            // The first ten frames have three taps each.
            for (var press = 0; i < 10 && press < 3; press++)
            {
                // The place alternates between 500 and 600: 500, 600, 500 in the first frame and
                // 600, 500, 600 in the second. Successive clicks are thus at different places.
                _host.input.MoveMouse(new Vector2(500 + (3 * i + press) % 2 * 100, 300));
                _host.input.Press(key);
                _host.input.Type(" ");
                _host.input.Press(KeyCode.D);
                _host.input.Release(key);
                _host.input.Release(KeyCode.D);
            }
            _host.RunFrames(1, 0.25f);
            if (dropsPresses)
            {
                // The condition accepts each queued press, so nothing is exempt from being
                // dropped.
                Input.DropQueuedPresses(static (_, _) => true);
            }
            presses += Input.GetKeyDown(key) ? 1 : 0;
            // Taps end with frame 9. Where presses are dropped, the key must be up from frame 13
            // on. Otherwise the queue still holds presses and may go on.
            Assert.True(i < 13 || minPresses == 30 || !Input.GetKey(key), "Presses continue after the player has stopped.");
        }
        // Without dropping, the count must be exactly 30. With it, 5 to 8 presses are left.
        Assert.InRange(presses, minPresses, minPresses == 30 ? 30 : 8);
    }

    /// <summary>The events wait in the queue, since an earlier click elsewhere is still being processed.</summary>
    [Fact]
    public void QueuedClicksAndDragGiveThreePresses()
    {
        var (start, far, presses) = (new Vector2(500, 300), new Vector2(600, 400), 0);
        _host.input.Click(new Vector2(10, 10));
        _host.input.MoveMouse(start);
        _host.input.Press(KeyCode.Mouse0);
        _host.input.MoveMouse(far);
        // The pointer leaves and comes back before the release, so press and release are at the
        // same place and the drag could be lost or taken for a click.
        _host.input.MoveMouse(start);
        _host.input.Release(KeyCode.Mouse0);
        _host.input.Click(start);
        for (var i = 0; i < 12; i++)
        {
            _host.RunFrames();
            presses += Input.GetKeyDown(KeyCode.Mouse0) ? 1 : 0;
        }
        // The click elsewhere, the drag and the last click give one press each.
        Assert.Equal(3, presses);
    }

    [Fact]
    public void MouseIsTouchZeroWhilePressed()
    {
        _host.input.MoveMouse(new Vector2(10, 20));
        _host.RunFrames();
        Assert.Equal(0, Input.touchCount);

        _host.input.Press(KeyCode.Mouse0);
        _host.RunFrames();
        Assert.Equal(new Touch(0, TouchPhase.Began, new Vector2(10, 20), Vector2.zero), Input.GetTouch(0));

        _host.input.MoveMouse(new Vector2(15, 20));
        // The finger comes while the mouse is held. The mouse stays at index 0 and the finger,
        // whose id is 3, follows at index 1.
        _host.input.AddFinger(3, new Vector2(1, 1));
        _host.RunFrames();
        // The last vector is the way since the previous frame: from 10 to 15, hence 5.
        Assert.Equal(new Touch(0, TouchPhase.Moved, new Vector2(15, 20), new Vector2(5, 0)), Input.GetTouch(0));
        Assert.Equal(3, Input.GetTouch(1).fingerId);

        _host.RunFrames();
        Assert.Equal(TouchPhase.Stationary, Input.GetTouch(0).phase);

        _host.input.Release(KeyCode.Mouse0);
        _host.RunFrames();
        Assert.Equal(TouchPhase.Ended, Input.GetTouch(0).phase);
        _host.RunFrames();
        // The mouse is gone one frame after it has ended, while the finger was not lifted and
        // remains.
        Assert.Equal(3, Assert.Single(Input.touches).fingerId);
    }

    [Fact]
    public void InputScriptPlaysOnTimeAndLogsInvalidLines()
    {
        _host.engine.Get<InputModule>().AddSource(InputScript.Parse("keys.txt", """
            0.11 key space down   # jump
            0.05 mouse 30 40 down
            0.11 type Ann
            0.2 key Spcae up
            soon key A down
            """));
        // One line has an unknown key name and one has no number as its time. Both are logged
        // before any frame runs, and the valid lines still play.
        Assert.Equal(2, Debug.errorCount);
        _host.Run(0.06f);
        // This line has the earlier time but stands second in the script, so the times decide and
        // not the order of the lines.
        Assert.Equal(new Vector2(30, 40), Input.mousePosition);
        Assert.True(Input.GetMouseButton(0));
        Assert.False(Input.GetKey(KeyCode.Space));
        _host.Run(0.04f);
        Assert.True(Input.GetKeyDown(KeyCode.Space));
        // Key and text have the same time and arrive in the same frame.
        Assert.Equal("Ann", Input.inputString);
    }
}
