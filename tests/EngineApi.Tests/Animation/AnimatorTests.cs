/*
 * Checks animators and single clips by parsing small controllers from text, stepping a headless
 * host, and reading back the pose, the state or the events. The animated objects are a root and
 * its child Arm (1); an EventReceiver on the root takes animated properties and events. The
 * RunFrames helper steps 0.25 seconds at a time, so a count of frames maps to an exact moment: two
 * frames are 0.5 seconds.
 */
namespace EngineApi.Tests.AnimationTests;

public sealed class AnimatorTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly GameObject _object = new("thing");

    public AnimatorTests()
    {
        // Frames here last up to 1.2 seconds, so the limit is raised to keep them from being cut
        // short.
        Time.maximumDeltaTime = 10;
        new GameObject("Arm (1)").transform.SetParent(_object.transform);
    }

    private Transform arm => _object.transform.GetChild(0);

    public void Dispose() => _host.Dispose();

    // Steps of a quarter second add up without rounding errors.
    private void RunFrames(int count) => _host.RunFrames(count, 0.25f);

    private Animator AddAnimator(string controller)
    {
        var animator = _object.AddComponent<Animator>();
        animator.controller = AnimatorController.Parse("test.animator", controller);
        return animator;
    }

    public sealed class EventReceiver : ScriptBehaviour
    {
        public Color color { get; set; }

        public bool visible { get; set; }

        [NotCloned]
        public List<string> received { get; } = [];

        /// <summary>
        /// Called by the name in the event lines; an event without an argument is noted as a dash.
        /// </summary>
        private void Receive(string? argument) => received.Add(argument ?? "-");
    }

    [Fact]
    public void SingleClipsPlayByName()
    {
        var clips = AnimatorController.Parse("test.animator", """
            state wave
              object Arm (1)
                rotation.z: straight 0 0, 1 40
            state turn
              loop: yes
              object Arm (1)
                rotation.y: straight 0 0, 1 40
            """).animationClips;
        var animation = _object.AddComponent<Animation>();
        animation.AddClip(clips[0], "hello");
        animation.AddClip(clips[1], "round");
        RunFrames(2);
        Assert.Equal((0, false, false), (arm.localEulerAngles.z, animation.isPlaying, animation.Play("none")));

        animation["hello"]!.speed = 2;
        Assert.True(animation.Play("hello"));
        // At double speed, one frame of 0.25 advances the clip by 0.5, half of the way to 40
        // degrees. Two more frames pass its end at 1, where the pose stays and playing ends.
        RunFrames(1);
        Assert.Equal((20, 0.5f), (MathF.Round(arm.localEulerAngles.z), animation["hello"]!.time));
        RunFrames(2);
        Assert.Equal((40, false), (MathF.Round(arm.localEulerAngles.z), animation.IsPlaying("hello")));

        animation.clip = clips[1];
        animation.Play();
        animation["round"]!.time = 0.5f;
        // Starting from 0.5, five frames reach 1.75, which the loop turns into 0.75: 0.75 * 40 =
        // 30.
        RunFrames(5);
        Assert.Equal((30, true), (MathF.Round(arm.localEulerAngles.y), animation.isPlaying));
        animation.Stop();
        RunFrames(1);
        Assert.Equal((30, false), (MathF.Round(arm.localEulerAngles.y), animation.isPlaying));
    }

    [Fact]
    public void StateAnimatesListedMembers()
    {
        var receiver = _object.AddComponent<EventReceiver>();
        arm.localPosition = new Vector3(7, 0, 0);
        var animator = AddAnimator("""
            state swing
              object Arm (1)
                position.y: straight 0 0, 1 4
                rotation.z: 0 0, 1 -90
                scale: 0 1, 0.5 2, 1 1
              object /
                EventReceiver.color: straight 0 #000000, 1 #ffffff
                EventReceiver.visible: 0 no, 0.5 yes
                active: 0 yes
            """);
        // At 0.5 seconds, y is halfway to 4, the angle of -45 reads as 315, and visible has just
        // reached its second key.
        RunFrames(2);
        Assert.Equal(new Vector3(7, 2, 0), arm.localPosition);
        Assert.Equal(315, arm.localEulerAngles.z, 0.01f);
        Assert.Equal(Vector3.one * 2, arm.localScale);
        Assert.Equal((0.5f, true), (receiver.color.g, receiver.visible));
        RunFrames(4);
        Assert.Equal((4, 270), (arm.localPosition.y, MathF.Round(arm.localEulerAngles.z)));
        Assert.Equal((1, "swing"), (animator.controller!.animationClips[0].length, animator.controller.animationClips[0].name));

        // The clip ended at 1 and 1.5 seconds have passed, so the animator must no longer write
        // the pose and undo this change.
        arm.localPosition = Vector3.zero;
        RunFrames(1);
        Assert.Equal(Vector3.zero, arm.localPosition);
    }

    [Fact]
    public void ParametersTriggerTransitions()
    {
        var animator = AddAnimator("""
            float speed: 0
            bool tired: no
            trigger hit
            state idle
              to run: speed > 1, not tired
            state run
              to idle: speed < 1
            state hurt
              length: 0.5
              to idle: end
            any
              to hurt: hit
            """);
        RunFrames(1);
        Assert.Equal("idle", animator.currentState);
        animator.SetBool("tired", true);
        animator.SetFloat("speed", 2);
        RunFrames(1);
        Assert.Equal("idle", animator.currentState);
        animator.SetBool("tired", false);
        RunFrames(1);
        Assert.Equal("run", animator.currentState);
        animator.SetFloat("speed", 0);
        // Now both the way to idle, through speed, and the way to hurt, through the trigger, are
        // open; the one under any must win.
        animator.SetTrigger("hit");
        RunFrames(1);
        Assert.Equal("hurt", animator.currentState);
        RunFrames(2);
        Assert.Equal("idle", animator.currentState);
        // A trigger is used up by its transition. If hit were still set, the animator would leave
        // idle for hurt again.
        RunFrames(2);
        Assert.Equal("idle", animator.currentState);
    }

    [Fact]
    public void EventsFireOncePerLoopAtAnyFrameRate()
    {
        var receiver = _object.AddComponent<EventReceiver>();
        AddAnimator("""
            state walk
              loop: yes
              length: 0.5
              event 0: Receive left
              event 0.25: Receive right
            """);
        _host.RunFrames(1, 0.1f);
        Assert.Equal(["left"], receiver.received);
        // Moves from 0.1 to 1.3 in one frame. left is due at 0, 0.5 and 1, right at 0.25, 0.75 and
        // 1.25, so each comes to three with the first frame included.
        _host.RunFrames(1, 1.2f);
        Assert.Equal(3, receiver.received.Count(step => step == "left"));
        Assert.Equal(3, receiver.received.Count(step => step == "right"));
    }

    [Fact]
    public void CrossFadeStartsFromCurrentPoseAndStopFreezes()
    {
        var animator = AddAnimator("""
            state low
              object Arm (1)
                position.x: 0 0
                rotation.z: 0 350
            state high
              object Arm (1)
                position.x: 0 8
                rotation.z: 0 10
            """);
        RunFrames(1);
        animator.CrossFade("high", 1);
        RunFrames(2);
        // Half of the fade gives x = 4, and 350 turns to 10 the short way through 360; without the
        // remainder, rounding could show 360 instead of 0.
        Assert.Equal((4, 0), (arm.localPosition.x, MathF.Round(arm.localEulerAngles.z) % 360));
        animator.StopPlayback();
        RunFrames(2);
        Assert.Equal(4, arm.localPosition.x);
        animator.Play("low");
        // No frame runs in between: Play applies the pose of the new state at once, even after
        // StopPlayback.
        Assert.Equal(0, arm.localPosition.x);
    }

    [Fact]
    public void ReactivationRestartsUnlessStateWasRequestedMeanwhile()
    {
        var animator = AddAnimator("""
            state first
              length: 9
            state second
            """);
        animator.Play("second");
        _object.SetActive(false);
        _object.SetActive(true);
        RunFrames(1);
        Assert.Equal("first", animator.currentState);
        _object.SetActive(false);
        // A request made while the object is inactive survives the activation, unlike the one
        // above, made before the deactivation.
        animator.Play("second");
        _object.SetActive(true);
        RunFrames(1);
        Assert.Equal("second", animator.currentState);
    }

    [Fact]
    public void InvalidLinesAreLoggedAndTheRestWorks()
    {
        var lines = new List<string>();
        Debug.logMessageReceived += (line, _, _) => lines.Add(line);
        var animator = AddAnimator("""
            state a
              object Arm (1)
                position.x: 0 1, soon 2
                position.y: 0 3
                position.q: 0 3
                colour: 0 3
              object Leg
                position.x: 0 1
              to b: unknown > 2
            sate b
            """);
        RunFrames(1);
        Assert.Equal(3, arm.localPosition.y);
        // Lines count from 1 in the text above. The order matters too: 3, 9 and 10 are reported
        // ahead of 5, 6 and 8, the last of which fails because this object has no child Leg.
        Assert.Equal([3, 9, 10, 5, 6, 8], lines.Select(line => int.Parse(line.Split("test.animator, line ")[1].Split(':')[0])));
        animator.Play("nowhere");
        Assert.Equal("a", animator.currentState);
    }

    [Fact]
    public void RunningAnimatorsDontAllocate()
    {
        AddAnimator("""
            state swing
              loop: yes
              object Arm (1)
                position.y: 0 0, 1 4
                rotation: 0 0 0 0, 1 0 0 90
            """);
        // Lets one-time allocations of the start happen before the measurement.
        _host.RunFrames(200);
        Assert.Equal(0, Allocations.Measure(() => _host.RunFrames(100)));
    }
}
