using Client.Presentation;

namespace Client.Player;

/// <summary>A text in the level, above a head.</summary>
[RequireComponent(typeof(FollowHead))]
public abstract class WorldHeadCaption : HeadCaption
{
    /// <summary>The free space on both sides of the text together.</summary>
    private const float Gap = 0.2f;

    protected abstract TextMesh? Text { get; }

    /// <summary>The width of the icon at the left of the text; 0 without one.</summary>
    protected float IconWidth { get; set; }

    protected override Transform? Head => GetComponent<FollowHead>()!.target;

    protected override Rect GetPreferredArea()
    {
        var textSize = Text.Alive()?.Measure().size ?? default;
        return LevelAreas.GetAreaAround(transform.position, textSize + new Vector2(IconWidth + Gap, 0));
    }

    /// <summary>Moves only the text: <see cref="FollowHead"/> puts this object back above the head in each frame.</summary>
    protected override void Move(Vector2 offset)
    {
        if (Text.Alive() is { transform: { } label })
        {
            // Left is +z. Text and icon together are centered over the head.
            label.localPosition = new Vector3(label.localPosition.x, offset.y, -offset.x - IconWidth / 2);
        }
    }
}
