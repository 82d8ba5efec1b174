/*
 * Drives visual effects through game frames and checks what is left afterwards. The first test
 * instantiates the templates found under Effects and expects that no warning was collected; the
 * others build one object by hand, call the component and step time just past the moment that
 * matters. Game and Errors come from the base class.
 */
using Client.Data;
using Client.Presentation;
using Client.Tests.Core;

namespace Client.Tests.Presentation;

public sealed class EffectTests : GameTestWithLongFrames
{
    /// <summary>Invalid lines, missing paths and unknown members would be logged.</summary>
    [Fact]
    public void EveryEffectCanBePlayed()
    {
        ComponentTypes.Register(typeof(ResourcesMgr).Assembly);
        ResourcesMgr.EnsureLoaders();
        // Must be hooked up before the first template is loaded, so that warnings from loading
        // count as well as those from playing.
        Debug.logMessageReceived += (message, _, type) => Errors.AddRange(type == LogType.Warning ? [message] : []);
        foreach (var file in ContentFiles.List("Effects", ".template"))
        {
            Template.Load(file).Instantiate();
        }
        Game.Run(1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void FadingSpritesAreTranslucentAndDisappear()
    {
        var renderer = new GameObject("Picture").AddComponent<SpriteRenderer>();
        renderer.gameObject.AddComponent<FadeOutSpriteRenderer>();
        Assert.Equal(0.3f, renderer.color.a, 0.001f);
        Game.Run(0.25f);
        Assert.True(renderer.gameObject.activeSelf);
        // The object must vanish between 0.25 and 0.35 seconds after the start.
        Game.Run(0.1f);
        Assert.False(renderer.gameObject.activeSelf);
    }

    [Fact]
    public void ScalesAreRelativeToTheOriginalSize()
    {
        var part = new GameObject("Part", typeof(ParticleSystem));
        part.transform.localScale = Vector3.one * 4;
        var scale = part.AddComponent<ParticleScale>();
        // Two calls leave 4 * 0.5 = 2; scaling the current size each time would give 1.
        scale.ScaleTo(0.5f);
        scale.ScaleTo(0.5f);
        Assert.Equal(Vector3.one * 2, part.transform.localScale);
    }

    [Fact]
    public void AnimatorQueueDropsTheOldestState()
    {
        var obj = new GameObject("Thing", typeof(Animator));
        var animator = obj.GetComponent<Animator>()!;
        animator.controller = AnimatorController.Parse("test", "state a\nstate b\nstate c");
        var queue = obj.AddComponent<AnimatorQueue>();
        foreach (var state in "abc")
        {
            queue.Play(state.ToString());
        }
        // After three calls without a frame between them, only b and c are left, and each frame
        // starts one.
        Game.RunFrames();
        Assert.Equal("b", animator.currentState);
        Game.RunFrames();
        Assert.Equal("c", animator.currentState);
    }
}
