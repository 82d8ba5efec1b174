namespace Client.Tests.Core;

/// <summary>The base of tests in which a frame may take up to a second of game time; by default it is cut to less.</summary>
public abstract class LongFrameTest : GameTest
{
    protected LongFrameTest() => Time.maximumDeltaTime = 1;
}
