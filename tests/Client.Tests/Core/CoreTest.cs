namespace Client.Tests.Core;

/// <summary>The base of tests that advance the time in quarters of a second.</summary>
public abstract class CoreTest : GameTest
{
    protected CoreTest() => Time.maximumDeltaTime = 1;
}
