/*
 * Builds a scene from template text in a headless engine and plays its user. Gestures go to the
 * input module as pointer moves, presses and releases, and then frames are run, because input
 * takes effect while the engine steps. Click, Drag and PressAndRelease step by themselves, so a
 * test can check the result right after them; after direct use of the input module it has to call
 * Step. Paths begin below the root object.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi.Tests.UI;

/// <summary>A canvas of 1136 x 640 with an event system, filled from template lines.</summary>
internal sealed class UITestScreen : IDisposable
{
    private readonly HeadlessHost _host = new();

    public UITestScreen(string template)
    {
        // So that the fonts are found.
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        root = new GameObject("Root", typeof(Canvas), typeof(GraphicRaycaster), typeof(EventSystem));
        foreach (var made in Template.Parse("test", template).Build())
        {
            made.transform.SetParent(root.transform, false);
        }
        Step();
    }

    public GameObject root { get; }

    public InputModule input => _host.engine.Get<InputModule>();

    public T Get<T>(string path) where T : class => root.transform.Find(path)!.GetComponent<T>()!;

    public RectTransform Rect(string path) => Get<RectTransform>(path);

    public void Step(int frames = 1, float seconds = HeadlessHost.FrameLength) => _host.RunFrames(frames, seconds);

    /// <summary>The middle of an object on the screen.</summary>
    public Vector2 GetCenter(string path) => Rect(path).TransformPoint(Rect(path).rect.center);

    public void Click(string path)
    {
        input.Click(GetCenter(path));
        Step(3);
    }

    public void Drag(Vector2 from, Vector2 to, int frames = 5)
    {
        input.MoveMouse(from);
        input.Press(KeyCode.Mouse0);
        Step();
        for (var i = 1; i <= frames; i++)
        {
            // The last move has i equal to frames, so the pointer is exactly at the end before the
            // release.
            input.MoveMouse(Vector2.Lerp(from, to, (float)i / frames));
            Step();
        }
        input.Release(KeyCode.Mouse0);
        Step();
    }

    public void PressAndRelease(KeyCode key)
    {
        input.Press(key);
        input.Release(key);
        Step(2);
    }

    public void Dispose() => _host.Dispose();
}
