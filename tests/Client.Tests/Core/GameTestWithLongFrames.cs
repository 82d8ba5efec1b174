namespace Client.Tests.Core;

/// <summary>The base of tests in which a frame may take up to a second of game time; by default it is cut to less.</summary>
public abstract class GameTestWithLongFrames : GameTest
{
    protected GameTestWithLongFrames() => Time.maximumDeltaTime = 1;
}
