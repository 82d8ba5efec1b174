/*
 * Attaches a still or animated image to an object and keeps it disabled until there is something
 * to show. Both methods swap the graphic component, reuse or add a loader component, and hand it a
 * callback that enables the graphic. If loading fails, that callback is not called, so the graphic
 * stays disabled.
 */
using EngineApi.UI;

namespace Client.Community;

/// <summary>Shows images from the network on objects. The objects stay invisible until their image has been loaded.</summary>
public sealed class AttachHelper
{
    public static void LoadImage(GameObject target, string url, string? cachePath, Action? done)
    {
        // Removed at once, so that the other kind of graphic is gone before this one is added.
        Object.DestroyImmediate(target.GetComponent<RawImage>());
        var image = target.GetComponent<Image>() ?? target.AddComponent<Image>();
        image.enabled = false;
        (target.GetComponent<ImageLoader>() ?? target.AddComponent<ImageLoader>()).LoadImage(url, cachePath, () =>
        {
            image.enabled = true;
            done?.Invoke();
        });
    }

    public static void LoadGifImage(GameObject target, string url, string? cachePath, bool autoPlay, Action? firstFrame, Action? done)
    {
        Object.DestroyImmediate(target.GetComponent<Image>());
        var image = target.GetComponent<RawImage>() ?? target.AddComponent<RawImage>();
        image.enabled = false;
        (target.GetComponent<GifImage>() ?? target.AddComponent<GifImage>()).Load(url, cachePath, autoPlay, () =>
        {
            image.enabled = true;
            firstFrame?.Invoke();
        }, done);
    }
}
