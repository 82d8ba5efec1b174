using EngineApi.UI;

namespace Client.Presentation;

/// <summary>On each thing of the screen that lies over a level and has to be read: names stay clear of it. Of a text only the letters count.</summary>
public class Display : Caption
{
    protected override Kind Is => Kind.Display;

    protected override Rect TakeUsualPlace()
    {
        var part = (RectTransform)transform;
        return SideView.Behind(part, GetComponent<Text>() is { } text ? text.cachedTextGenerator.rectExtents : part.rect);
    }
}
