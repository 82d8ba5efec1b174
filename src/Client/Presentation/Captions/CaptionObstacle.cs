using EngineApi.UI;

namespace Client.Presentation;

/// <summary>Marks an element of the screen that has to stay readable: names and speech bubbles avoid it. Of a text, only the letters count.</summary>
public class CaptionObstacle : Caption
{
    protected override Kind CaptionKind => Kind.Obstacle;

    protected override Rect GetPreferredArea()
    {
        var part = (RectTransform)transform;
        return LevelAreas.GetCoveredArea(part, GetComponent<Text>() is { } text ? text.cachedTextGenerator.rectExtents : part.rect);
    }
}
