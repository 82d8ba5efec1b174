namespace Client.Tests.Core;

/// <summary>The base of tests with frames of up to a second.</summary>
public abstract class CoreTest : GameTest
{
    protected CoreTest() => Time.maximumDeltaTime = 1;
}
