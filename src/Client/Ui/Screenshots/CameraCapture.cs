namespace Client.Ui;

/// <summary>Renders images with cameras, and puts images together.</summary>
public static class CameraCapture
{
    /// <summary>Renders what a camera sees now.</summary>
    public static Texture2D RenderImage(this Camera camera, int width, int height)
    {
        var target = new RenderTexture(width, height);
        camera.targetTexture = target;
        camera.Render();
        RenderTexture.active = target;
        var picture = new Texture2D(width, height);
        picture.ReadPixels(new Rect(0, 0, width, height), 0, 0);
        picture.Apply();
        RenderTexture.active = null;
        camera.targetTexture = null;
        Object.DestroyImmediate(target);
        return picture;
    }

    /// <summary>Stacks images, the first at the bottom; null for none.</summary>
    public static Texture2D? MergeImage(IReadOnlyList<Texture2D> pictures)
    {
        if (pictures.Count == 0)
        {
            return null;
        }
        var merged = new Texture2D(pictures.Max(static picture => picture.width), pictures.Sum(static picture => picture.height));
        var pixels = new Color32[merged.width * merged.height];
        var row = 0;
        foreach (var picture in pictures)
        {
            var from = picture.GetPixels32();
            for (var y = 0; y < picture.height; y++, row++)
            {
                from.AsSpan(y * picture.width, picture.width).CopyTo(pixels.AsSpan(row * merged.width));
            }
        }
        merged.SetPixels32(pixels);
        merged.Apply();
        return merged;
    }
}
