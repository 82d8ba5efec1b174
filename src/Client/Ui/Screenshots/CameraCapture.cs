/*
 * Copies what a camera renders into a readable texture, and stacks such textures by copying rows
 * of pixels. Both methods return new textures, which the caller has to destroy.
 */
namespace Client.Ui;

/// <summary>Renders images with cameras, and merges images.</summary>
public static class CameraCapture
{
    /// <summary>Renders the camera's current view.</summary>
    public static Texture2D RenderImage(this Camera camera, int width, int height)
    {
        var target = new RenderTexture(width, height);
        camera.targetTexture = target;
        camera.Render();
        // ReadPixels reads from the active target, so this must come before it.
        RenderTexture.active = target;
        var image = new Texture2D(width, height);
        image.ReadPixels(new Rect(0, 0, width, height), 0, 0);
        image.Apply();
        // The target is released here and by the camera before it is destroyed; the camera then
        // draws to the screen again.
        RenderTexture.active = null;
        camera.targetTexture = null;
        Object.DestroyImmediate(target);
        return image;
    }

    /// <summary>Joins images into one column, the first at the bottom; null for none.</summary>
    public static Texture2D? MergeImage(IReadOnlyList<Texture2D> images)
    {
        if (images.Count == 0)
        {
            return null;
        }
        var merged = new Texture2D(images.Max(static image => image.width), images.Sum(static image => image.height));
        var pixels = new Color32[merged.width * merged.height];
        var row = 0;
        foreach (var image in images)
        {
            var from = image.GetPixels32();
            for (var y = 0; y < image.height; y++, row++)
            {
                // Rows count from the bottom and run on across images. A 4×2 and a 2×3 image make
                // 4×5: the second's rows start at pixels 8, 12 and 16, and the two pixels to their
                // right stay transparent.
                from.AsSpan(y * image.width, image.width).CopyTo(pixels.AsSpan(row * merged.width));
            }
        }
        merged.SetPixels32(pixels);
        merged.Apply();
        return merged;
    }
}
