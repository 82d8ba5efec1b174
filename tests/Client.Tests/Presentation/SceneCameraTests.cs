/*
 * Checks what cameras show: their culling masks when they are switched off and on, the size of the
 * view in narrow windows and the scale of the background picture. Each test builds its own
 * cameras, runs frames so that the components can adjust, and compares the result with the
 * window's aspect.
 */
using Client.Cameras;
using Client.Presentation;

namespace Client.Tests.Presentation;

public sealed class SceneCameraTests : GameTest
{
    [Fact]
    public void DisabledCamerasShowNothingUntilRestored()
    {
        var (camera, second) = (AddCamera(6), AddCamera(3));
        SceneCameraMgr.Singleton.SetCamerasState(false);
        Game.RunFrames();
        Assert.Equal((0, 0), (camera.cullingMask, second.cullingMask));
        // A mask changed while the cameras are off is lost: restoring brings back 6, not 8.
        camera.cullingMask = 8;
        SceneCameraMgr.Singleton.SetCamerasState(true);
        Assert.Equal((6, 3), (camera.cullingMask, second.cullingMask));
        Assert.Same(camera, SceneCameraCtrl.ins!.MainCamera);

        Camera AddCamera(int mask)
        {
            var added = new GameObject("Camera") { tag = "MainCamera" }.AddComponent<Camera>();
            added.cullingMask = mask;
            // The first call creates the controller and the second reuses it. New cameras go to
            // the front, yet the main camera remains the one added first.
            var controller = SceneCameraCtrl.ins ?? new GameObject("Cameras").AddComponent<SceneCameraCtrl>();
            controller.sceneCameras = [added, .. controller.sceneCameras];
            return added;
        }
    }

    /// <summary>
    /// The view keeps at least a half width of 10 * 16 / 9 = 17.78. At 4:3 this needs a size of
    /// 17.78 / 1.333 = 13.335; at 2:1 the normal 10 is enough.
    /// </summary>
    [Theory]
    [InlineData(4f / 3, 13.335f)]
    [InlineData(2, 10)]
    public void ViewShowsTheFullWidthInNarrowWindows(float aspect, float size)
    {
        var camera = new GameObject("Camera").AddComponent<Camera>();
        (camera.orthographic, camera.aspect) = (true, aspect);
        camera.gameObject.AddComponent<AutoFixedCameraSize>();
        Game.RunFrames();
        Assert.Equal(size, camera.orthographicSize, 0.01f);
    }

    [Fact]
    public void BackgroundFillsTheWindowAfterResizing()
    {
        var camera = new GameObject("Camera") { tag = "MainCamera" }.AddComponent<Camera>();
        (camera.orthographic, camera.orthographicSize, camera.aspect) = (true, 10, 1);
        var background = new GameObject("Picture").AddComponent<SpriteRenderer>();
        background.sprite = Sprite.Create(new Texture2D(4, 2), new Rect(0, 0, 4, 2), Vector2.one / 2, 1);
        background.gameObject.AddComponent<SceneLevelBackwardsRenderer>();
        foreach (var aspect in (ReadOnlySpan<float>)[1, 3.5f, 0.7f])
        {
            camera.aspect = aspect;
            Game.RunFrames();
            // The picture is 4 by 2 units and the view 20 * aspect by 20, so it needs a scale of
            // 20 / 2 = 10 for the height and 5 * aspect for the width. Aspect 3.5 needs 17.5, and
            // 0.7 must shrink it to 10 again.
            Assert.InRange(background.transform.localScale.x, Math.Max(10, 5 * aspect), 1.2f * Math.Max(10, 5 * aspect));
        }
    }
}
