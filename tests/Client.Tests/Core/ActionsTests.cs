/*
 * Runs actions on one object and compares its state after chosen frames or spans of game time.
 * Game.RunFrames fixes the number and length of the frames, as the tests of single steps need,
 * while Game.Run only lets a span of time pass. Each test has its own instance of the class, and
 * so a new target without leftover actions.
 */
using Client.Core;
using EngineApi.UI;

namespace Client.Tests.Core;

public sealed class ActionsTests : GameTestWithLongFrames
{
    private readonly GameObject _target;

    public ActionsTests() => _target = new GameObject("target");

    [Fact]
    public void MoveIsLinearAndEndsExactly()
    {
        // The z of 7 must survive, since the move is given only x and y.
        _target.transform.localPosition = new Vector3(0, 0, 7);
        var positions = new List<Vector3>();
        var done = 0;
        MoveTo.Create(_target, 1, 10, 20).OnComptele = () => done++;
        for (var i = 0; i < 5; i++)
        {
            // The callback comes a frame after the goal is reached: the fourth frame ends at (10,
            // 20), yet done is still 0 when the fifth begins.
            Assert.Equal(0, done);
            Game.RunFrames(1, 0.25f);
            positions.Add(_target.transform.localPosition);
        }

        Assert.Equal([new(2.5f, 5, 7), new(5, 10, 7), new(7.5f, 15, 7), new(10, 20, 7), new(10, 20, 7)], positions);
        Assert.Equal(1, done);
        Assert.Null(_target.GetComponent<Actions>());
    }

    [Fact]
    public void RelativeActionsAddToStart()
    {
        _target.transform.localPosition = new Vector3(3, 1, 2);
        _target.transform.localScale = new Vector3(2, 2, 2);
        MoveBy.Create(_target, 0.1f, 5, 0);
        // Adds to x and y only, 2 + 1 = 3, while z becomes 1.
        ScaleBy.Create(_target, 0, 1);
        Game.Run(0.2f);
        Assert.Equal(new Vector3(8, 1, 2), _target.transform.localPosition);
        Assert.Equal(new Vector3(3, 3, 1), _target.transform.localScale);

        // Disposing of an unfinished move applies its remainder at once: x goes from 8 to 13
        // without a frame.
        MoveBy.Create(_target, 1, 5, 0).Dispose();
        Assert.Equal(new Vector3(13, 1, 2), _target.transform.localPosition);
    }

    [Fact]
    public void ClearedActionsDontCallBack()
    {
        var calls = 0;
        CallFunc.Create(_target, 0.5f, () => calls++);
        Game.Run(0.4f);
        Assert.Equal(0, calls);
        Game.Run(0.2f);
        Assert.Equal(1, calls);

        CallFunc.Create(_target, 0.5f, () => calls++);
        Actions.Clear(_target);
        Game.Run(1);
        Assert.Equal(1, calls);

        // Including those that would still be updated in the same frame.
        CallFunc.Create(_target, 0.1f, () => Actions.Clear(_target));
        CallFunc.Create(_target, 0.1f, () => calls++);
        Game.Run(1);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void FadesAdvancePerFrameNotPerSecondAndEndExactly()
    {
        var image = _target.AddComponent<Image>();
        image.color = new Color(1, 0.5f, 0, 0.6f);
        FadeOut.Create(image, 1);
        Game.RunFrames(2, 0.25f);
        // Each frame takes off a 60th of the initial alpha: 0.6 - 2 * 0.6 / 60 = 0.58. Going by
        // time, half of the second would have left 0.3.
        Assert.Equal(0.58f, image.color.a, 0.0001f);
        Game.RunFrames(3, 0.25f);
        Assert.Equal(new Color(1, 0.5f, 0, 0), image.color);

        FadeIn.Create(image, 1);
        Game.RunFrames(4, 0.25f);
        Assert.Equal(4 / 60f, image.color.a, 0.0001f);
        Game.RunFrames(1, 0.25f);
        Assert.Equal(new Color(1, 0.5f, 0, 1), image.color);

        FadeOut.Create(image, 1);
        Actions.Clear(_target);
        // A fade created right after clearing must still run to its end.
        FadeOut.Create(image, 1);
        Game.RunFrames(5, 0.25f);
        Assert.Equal(0, image.color.a);
    }

    [Fact]
    public void DelayCallsBackOnceInPhysicsTime()
    {
        var calls = 0;
        var delay = _target.AddComponent<DelayAction>();
        delay.SetDelayEvent(_ => calls++);
        Game.Run(0.19f);
        Assert.Equal(0, calls);
        Game.Run(0.5f);
        Assert.Equal(1, calls);

        // With so short a delay, SetDelayEvent calls back itself, before another frame runs.
        delay.delayTime = 0.001f;
        delay.SetDelayEvent(_ => calls++);
        Assert.Equal(2, calls);
    }
}
