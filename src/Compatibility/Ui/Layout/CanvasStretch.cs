namespace Client.Ui;

/// <summary>Scales an image with the height of the canvas, and a little more, so that no edge shows.</summary>
public sealed class CanvasStretch : ScriptBehaviour
{
    private const float Overlap = 10;

    protected override void Start()
    {
        if (transform.parent is not null && transform.root is RectTransform canvas && transform is RectTransform own)
        {
            own.sizeDelta *= (canvas.rect.height + Overlap) / UIMgr.DesignSize.y;
        }
    }
}

/// <summary>Scales its object with the width of the canvas.</summary>
public sealed class CanvasStretchFitWidth : ScriptBehaviour
{
    protected override void Start()
    {
        if (transform.parent is not null && transform.root is RectTransform canvas)
        {
            var scale = canvas.rect.width / UIMgr.DesignSize.x;
            transform.localScale = new Vector3(scale, scale, 1);
        }
    }
}
