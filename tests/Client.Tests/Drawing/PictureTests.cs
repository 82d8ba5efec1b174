using Client.App;
using Client.MapEditor;
using Client.Match;
using Client.Player;
using Client.Presentation;
using Client.Script;
using EngineApi.UI;

namespace Client.Tests.Drawing;

/// <summary>
/// What the game shows in its window. Each graphics driver draws a little differently, so there are no stored pictures to compare with: the tests check what
/// is visible with all of them.
/// </summary>
public sealed class PictureTests(GameWindow window) : IClassFixture<GameWindow>
{
    [Fact]
    public void FightIsDrawnAtEachQuality()
    {
        window.Load(Startup.PrepareMatch(level: 12), static () => GameMgr.ins is { GameHasStartForMap: true });
        for (var quality = 0; quality < QualitySettings.names.Length; quality++)
        {
            QualitySettings.SetQualityLevel(quality);
            var picture = DrawScene();
            AssertPlayerVisible(picture);
            AssertUpright(Object.FindObjectsOfType<SceneLevelBackwardsRenderer>()[0].spriteRenderer!, picture);
        }
        QualitySettings.ResetQualityLevel();
    }

    [Theory]
    [InlineData("English")]
    [InlineData("Chinese")]
    public void TownAndMenuAreDrawn(string language)
    {
        window.Load("GameLogin", static () => PlayerRootScript.self is not null);
        LuaMgr.ins!.Eval($"Languages.choose('{language}')");
        window.Run(2);
        AssertPlayerVisible(DrawScene());
        AssertLabelsVisible("UIPanelHome");
        LuaMgr.ins.Eval("Panels.open('UIPanelModes', Layer.Screen)");
        window.Run(2);
        AssertLabelsVisible("UIPanelModes");
    }

    [Fact]
    public void MapEditorIsDrawn()
    {
        window.Load("editor", static () => EditorView.ins is not null);
        window.Run(2);
        // The explanation for newcomers covers the map.
        GameObject.Find("Guide")!.SetActive(false);
        DrawScene();
        AssertLabelsVisible("Panels");
    }

    [Fact]
    public void AllShadersCompile()
    {
        // Only graphics cards use this one.
        ShaderProgram.TryCompile("smooth-fine", ShaderProgram.Read("sky.vert"), ShaderProgram.Read("smooth-fine.frag"))?.Dispose();
        foreach (var file in ContentFiles.List("Shaders", ".shader"))
        {
            var material = new Material(Assets.Load<Shader>(file)!);
            foreach (var variant in new[] { ShaderVariant.Flat, ShaderVariant.MESH, ShaderVariant.MESH | ShaderVariant.TRIM | ShaderVariant.SOFT })
            {
                ShaderLibrary.Get(material, null, variant);
            }
        }
        Assert.Empty(window.Errors);
    }

    /// <summary>Draws a scene, in which nothing is black: only what no camera has drawn would be.</summary>
    private Picture DrawScene()
    {
        var picture = window.Draw();
        Assert.InRange(Picture.GetShareOfAll((x, y) => picture[x, y].maxColorComponent < 0.04f), 0, 0.01f);
        Assert.Empty(window.Errors);
        return picture;
    }

    /// <summary>Where the player's fighter stands, the picture has their color, in light and shadow.</summary>
    private static void AssertPlayerVisible(Picture picture)
    {
        var fighter = PlayerRootScript.self!;
        var (center, color) = (Camera.main!.WorldToScreenPoint(fighter.hipRig.position), ToVector(fighter.info.myColor));
        Assert.InRange(Picture.GetShare(new(center.x - 12, center.y - 12, 24, 24), (x, y) => Vector3.Angle(ToVector(picture[x, y]), color) < 8), 0.2f, 1);
    }

    /// <summary>Much of the image behind a level is visible, and it isn't upside down.</summary>
    private static void AssertUpright(SpriteRenderer image, Picture picture)
    {
        var (texture, bounds) = ((Texture2D)image.sprite!.texture, image.sprite.bounds);
        float GetVisibleShare(bool isFlipped) => Picture.GetShareOfAll((x, y) =>
        {
            var point = image.transform.InverseTransformPoint(Camera.main!.ScreenToWorldPoint(new(x, y))) - bounds.min;
            var (column, row) = ((int)(point.x / bounds.size.x * texture.width), (int)(point.y / bounds.size.y * texture.height));
            return IsSimilar(picture[x, y], texture.GetPixel(column, isFlipped ? texture.height - 1 - row : row), 0.02f);
        });
        Assert.InRange(GetVisibleShare(isFlipped: false), 2 * GetVisibleShare(isFlipped: true), 1);
    }

    /// <summary>Where buttons have a text, the picture is another one without it.</summary>
    private void AssertLabelsVisible(string panel)
    {
        var labels = GameObject.Find(panel)!.GetComponentsInChildren<Button>().SelectMany(static button => button.GetComponentsInChildren<Text>()).ToList();
        Assert.NotEmpty(labels);
        var complete = window.Draw();
        labels.ForEach(static label => label.enabled = false);
        var bare = window.Draw();
        labels.ForEach(static label => label.enabled = true);
        Assert.All(labels, label =>
        {
            var corners = new Vector3[4];
            ((RectTransform)label.transform).GetWorldCorners(corners);
            var share = Picture.GetShare(new(corners[0], corners[2] - corners[0]), (x, y) => !IsSimilar(complete[x, y], bare[x, y], 0.1f));
            Assert.True(share is > 0.03f and < 0.9f, $"{label.text}: {share:0.00}");
        });
    }

    private static bool IsSimilar(Color a, Color b, float tolerance) => Vector3.Distance(ToVector(a), ToVector(b)) < tolerance;

    private static Vector3 ToVector(Color color) => new(color.r, color.g, color.b);
}
