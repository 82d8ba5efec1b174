namespace Client.Tests.Core;

/// <summary>For tests that count in quarters of a second.</summary>
public abstract class CoreTest : GameTest
{
    protected CoreTest() => Time.maximumDeltaTime = 1;
}
