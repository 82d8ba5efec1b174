namespace EngineApi.UI;

/// <summary>The sprites that replace a control's own in its states.</summary>
[Serializable]
public struct SpriteState
{
    public Sprite? highlightedSprite { get; set; }

    public Sprite? pressedSprite { get; set; }

    public Sprite? disabledSprite { get; set; }
}
