/*
 * Checks the life of pooled copies: Alloc takes an idle copy of the template or makes one, and
 * Recycle disables it and keeps it for the next Alloc, or destroys it. The pool is static, so
 * Dispose must empty it and reset the memory class, which decides whether copies are kept at all.
 */
using Base;
using Client.Data;

namespace Client.Tests.Core;

public sealed class GameObjectPoolTests : GameTestWithLongFrames
{
    private readonly GameObject _template;

    /// <summary>
    /// Logs its callbacks in order: "+-+" means allocated, returned and allocated again.
    /// </summary>
    private sealed class Part : GameObjectRecycleable
    {
        public string Log { get; private set; } = "";

        public override void OnAlloc() => Log += "+";

        public override void OnRecycle() => Log += "-";
    }

    public GameObjectPoolTests()
    {
        _template = new GameObject("spark");
        _template.AddComponent<GameObjectRecycleableRoot>();
        _template.AddComponent<Part>();
    }

    public override void Dispose()
    {
        GameObjectPool.DestroyAllCached();
        DevConfig.MemoryUseageType = MemoryUseageType.Normal;
        base.Dispose();
    }

    private GameObject Alloc() => GameObjectPool.Alloc(_template)!;

    private static void Recycle(GameObject copy)
    {
        // Recycle sets the caller's reference to null when it takes the object, whether to keep or
        // to destroy it.
        var reference = (GameObject?)copy;
        GameObjectPool.Recycle(ref reference);
        Assert.Null(reference);
    }

    [Fact]
    public void ReturnedCopyIsDisabledAndReused()
    {
        var copy = Alloc();
        Assert.True(copy.activeSelf);
        Recycle(copy);
        Assert.False(copy.activeSelf);
        // PrintStatus returns the number of idle copies.
        Assert.Equal(1, GameObjectPool.PrintStatus());

        // Returning an idle copy again is refused without an error: the reference stays, and the
        // log below has only one "-".
        var again = (GameObject?)copy;
        GameObjectPool.Recycle(ref again);
        Assert.NotNull(again);

        Assert.Same(copy, Alloc());
        Assert.Equal("+-+", copy.GetComponent<Part>()!.Log);
        Assert.Empty(Errors);
    }

    [Fact]
    public void DestroyedIdleCopiesAreSkipped()
    {
        var (first, second) = (Alloc(), Alloc());
        Recycle(first);
        Recycle(second);
        // Destroys the copy while the pool still holds it, ahead of the second one. Alloc must
        // pass over it, which leaves no idle copy.
        Object.DestroyImmediate(first);

        Assert.Same(second, Alloc());
        Assert.Equal(0, GameObjectPool.PrintStatus());
    }

    [Fact]
    public void ForeignAndSurplusObjectsAreDestroyed()
    {
        // All copies are in use at once, so they are distinct, and returning them exceeds the
        // limit by one. The last is destroyed, as is the object that the pool never handed out.
        var copies = Enumerable.Range(0, GameObjectPool.MAX_QUEUE_SIZE + 1).Select(_ => Alloc()).ToArray();
        var foreign = new GameObject("stranger");
        Array.ForEach([.. copies, foreign], Recycle);
        Game.RunFrames();

        Assert.Equal(GameObjectPool.MAX_QUEUE_SIZE, GameObjectPool.GetAliveCounts());
        Assert.True(copies[^1] == null && foreign == null);
    }

    [Fact]
    public void LowMemoryDevicesDontPool()
    {
        DevConfig.MemoryUseageType = MemoryUseageType.Tie;
        var copy = Alloc();
        // Fetched before the copy is destroyed; its log can still be read afterwards.
        var part = copy.GetComponent<Part>()!;
        Recycle(copy);
        Game.RunFrames();

        Assert.True(copy == null);
        Assert.Equal("+-", part.Log);
    }

    [Fact]
    public void TimedCopyReturnsToPool()
    {
        _template.AddComponent<DestroyAfterTimeRecycleable>().leftTime = 0.5f;
        _template.SetActive(false);
        // The second round shows that the timer starts anew: with time left over from the first,
        // the copy would be gone before 0.4 seconds. The final count of 1 shows that both rounds
        // used the same copy.
        for (var round = 0; round < 2; round++)
        {
            var copy = Alloc();
            copy.SetActive(true);
            Game.Run(0.4f);
            Assert.True(copy.activeSelf);
            Game.Run(0.2f);
            Assert.False(copy.activeSelf);
        }
        Assert.Equal(1, GameObjectPool.GetAliveCounts());
    }
}
