namespace Client.Tests.Core;

/// <summary>The base of tests with frames of up to a second.</summary>
public abstract class LongFrameTest : GameTest
{
    protected LongFrameTest() => Time.maximumDeltaTime = 1;
}
