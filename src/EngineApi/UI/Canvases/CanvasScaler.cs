using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Scales a root canvas with the window. By default, at least the reference size is visible at any aspect ratio.</summary>
[RequireComponent(typeof(Canvas))]
public class CanvasScaler : UIBehaviour
{
    public enum ScaleMode
    {
        ConstantPixelSize = 0,
        ScaleWithScreenSize = 1,
    }

    public enum ScreenMatchMode
    {
        /// <summary>Between the scale for the width and that for the height, see <see cref="matchWidthOrHeight"/>.</summary>
        MatchWidthOrHeight = 0,

        /// <summary>The canvas is never smaller than the reference size.</summary>
        Expand = 1,

        /// <summary>The canvas is never larger than the reference size.</summary>
        Shrink = 2,
    }

    public ScaleMode uiScaleMode { get; set; } = ScaleMode.ScaleWithScreenSize;

    public Vector2 referenceResolution { get; set; } = new(1136, 640);

    public ScreenMatchMode screenMatchMode { get; set; } = ScreenMatchMode.Expand;

    /// <summary>0 for the scale of the width, 1 for that of the height.</summary>
    public float matchWidthOrHeight { get; set; }

    /// <summary>The scale in <see cref="ScaleMode.ConstantPixelSize"/>.</summary>
    public float scaleFactor { get; set; } = 1;

    public float referencePixelsPerUnit { get; set; } = 100;

    protected override void OnEnable() => Apply();

    internal void Apply()
    {
        var canvas = GetComponent<Canvas>()!;
        if (!canvas.isRootCanvas || canvas.renderMode == RenderMode.WorldSpace)
        {
            return;
        }
        canvas.referencePixelsPerUnit = referencePixelsPerUnit;
        canvas.scaleFactor = uiScaleMode == ScaleMode.ConstantPixelSize ? scaleFactor : ScaleFor(canvas.pixelRect.size);
    }

    private float ScaleFor(Vector2 pixels)
    {
        var (widthScale, heightScale) = (pixels.x / referenceResolution.x, pixels.y / referenceResolution.y);
        return screenMatchMode switch
        {
            ScreenMatchMode.Expand => Math.Min(widthScale, heightScale),
            ScreenMatchMode.Shrink => Math.Max(widthScale, heightScale),
            // Interpolates the logarithms, so that twice the width and half the height cancel each other out.
            _ => MathF.Pow(2, Mathf.Lerp(MathF.Log2(widthScale), MathF.Log2(heightScale), matchWidthOrHeight)),
        };
    }
}
