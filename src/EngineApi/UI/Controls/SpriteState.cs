namespace EngineApi.UI;

/// <summary>The sprites that a control shows in some of its states instead of its usual one.</summary>
[Serializable]
public struct SpriteState
{
    public Sprite? highlightedSprite { get; set; }

    public Sprite? pressedSprite { get; set; }

    public Sprite? disabledSprite { get; set; }
}
