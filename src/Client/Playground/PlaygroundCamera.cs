namespace Client.Playground;

/// <summary>The view that levels are made for: 20 units high, seen from the side.</summary>
public static class PlaygroundCamera
{
    public static Camera Create()
    {
        var view = new GameObject("MainCamera") { tag = "MainCamera" };
        view.transform.SetPositionAndRotation(new Vector3(-10000, 0, 0), Quaternion.Euler(0, 90, 0));
        var camera = view.AddComponent<Camera>();
        camera.orthographic = true;
        camera.orthographicSize = 10;
        camera.farClipPlane = 20000;
        return camera;
    }
}
