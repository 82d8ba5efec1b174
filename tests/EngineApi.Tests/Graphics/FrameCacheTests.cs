namespace EngineApi.Tests.Graphics;

public sealed class FrameCacheTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly FrameCache _kept = new();
    private readonly CameraDrawList[] _drawLists = [new(), new()];
    private readonly Camera[] _cameras;
    private readonly ShapeRenderer _thing = GameObject.CreatePrimitive(PrimitiveType.Cube).GetComponent<ShapeRenderer>()!;
    private readonly SpriteRenderer _panel = new GameObject("Panel") { layer = 5 }.AddComponent<SpriteRenderer>();

    public FrameCacheTests()
    {
        _cameras = [.. new[] { 1, 1 << 5 }.Select(static layers =>
        {
            var camera = new GameObject("Camera").AddComponent<Camera>();
            (camera.orthographic, camera.cullingMask) = (true, layers);
            camera.clearFlags = layers == 1 ? CameraClearFlags.SolidColor : CameraClearFlags.Depth;
            camera.transform.position = new Vector3(0, 0, -50);
            return camera;
        })];
        _panel.sprite = Sprite.Create(Texture2D.whiteTexture, new Rect(0, 0, 1, 1), new Vector2(0.5f, 0.5f));
        _panel.transform.localScale = Vector3.one * 10000;
    }

    public void Dispose() => _host.Dispose();

    /// <summary>How many of the two cameras needn't be drawn when nothing has changed for two frames, and how many after a change.</summary>
    private (int Still, int Changed) Try(Action change)
    {
        _ = (Next(), Next());
        var still = Next();
        change();
        return (still, Next());
    }

    private int Next()
    {
        for (var i = 0; i < 2; i++)
        {
            _drawLists[i].Prepare(_cameras[i], _host.engine.Get<RenderModule>());
        }
        _kept.Compare(_drawLists);
        return _kept.ReusableUntil.Camera;
    }

    public static TheoryData<string, Action<ShapeRenderer>> Changes { get; } = new()
    {
        { "place", static thing => thing.transform.position += new Vector3(0.01f, 0, 0) },
        { "colour", static thing => thing.color = Color.red },
        { "material's value", static thing => thing.material.SetFloat("speed", 2) },
        { "pixels", static thing => ((Texture2D)thing.material.mainTexture!).Apply() },
        { "end", static thing => Object.DestroyImmediate(thing.gameObject) },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void EachChangeThatCanBeSeenIsDrawn(string what, Action<ShapeRenderer> change)
    {
        _panel.color = Color.clear;
        _thing.material.mainTexture = new Texture2D(1, 1);
        Assert.Equal((2, 0), Try(() => change(_thing)));
        Assert.NotEmpty(what);
    }

    [Fact]
    public void WhatReadsTheClockChangesWithIt()
    {
        _panel.color = Color.clear;
        _thing.material.shader = new Shader("vec4 paint(vec2 uv, vec4 color) { return color * sin(time); }");
        Assert.Equal((2, 0), Try(() => _host.Step()));
    }

    [Fact]
    public void ComparingLeavesNoGarbage()
    {
        _thing.material.SetFloat("speed", 1);
        _thing.material.SetTexture("other", new Texture2D(1, 1));
        Next();
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                Next();
            }
        }));
    }

    [Fact]
    public void APanelIsKeptUpToTheFirstThingOnItThatMoves()
    {
        var figure = new GameObject("Figure") { layer = 5 }.AddComponent<SpriteRenderer>();
        (figure.sprite, figure.sortingOrder) = (Sprite.Create(new Texture2D(1, 1), new Rect(0, 0, 1, 1), Vector2.zero), 1);
        _panel.color = new Color(0, 0, 0, 0.5f);
        for (var i = 0; i < 40; i++)
        {
            figure.transform.position += new Vector3(0.001f, 0, 0);
            Next();
        }
        Assert.Equal((1, 1), (_kept.ReusableUntil.Camera, _kept.ReusableUntil.Run));
        _panel.color = Color.red;
        Assert.Equal(0, Next());
    }

    [Theory]
    [InlineData(0.95f, 10000, 1, 1)]
    [InlineData(0.6f, 10000, 1, 0)]
    [InlineData(0.95f, 850, 0, 1)]
    [InlineData(0.95f, 850, 1, 0)]
    public void BelowAPanelThatCoversTheWindowNothingMoves(float opacity, float size, int quality, int ready)
    {
        QualitySettings.SetQualityLevel(quality);
        _panel.transform.localScale = new Vector3(10000, size, 1);
        _panel.color = new Color(0, 0, 0, opacity);
        Try(() => (_thing.transform.position, _panel.color) = (Vector3.up, new Color(0.1f, 0, 0, opacity)));
        _thing.transform.position = Vector3.down;
        Assert.Equal(ready, Next());
        QualitySettings.ResetQualityLevel();
    }
}
