/*
 * Checks that both kinds of singleton, plain and component, keep their first instance until it is
 * destroyed, and that the next access then makes a new one.
 */
using Client.Core;

namespace Client.Tests.Core;

public sealed class SingletonTests : GameTestWithLongFrames
{
    private sealed class Service : Singleton<Service>;

    /// <summary>TUSingleton is Singleton for components.</summary>
    private sealed class Panel : TUSingleton<Panel>;

    [Fact]
    public void SingletonChangesOnlyWhenDestroyed()
    {
        var first = Service.ins;
        // Create makes a separate object and doesn't replace the shared one.
        Assert.NotSame(first, Service.Create());
        Assert.Same(first, Service.ins);

        Service.DestroyInstance();
        Assert.NotSame(first, Service.ins);
    }

    [Fact]
    public void TUSingletonChangesOnlyWhenDestroyed()
    {
        var first = new GameObject("own").AddComponent<Panel>();
        var second = first.gameObject.AddComponent<Panel>();
        Assert.Same(first, Panel.Singleton);

        // Destroying a surplus component must not clear the reference to the first.
        Object.DestroyImmediate(second);
        Assert.Same(first, Panel.Singleton);

        Object.DestroyImmediate(first);
        // The replacement is created on access, on an object named after the type.
        Assert.Equal(typeof(Panel).FullName, Panel.Singleton.name);
    }
}
