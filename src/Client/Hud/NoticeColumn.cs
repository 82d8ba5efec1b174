using Client.Cameras;
using Client.Match;

namespace Client.Hud;

/// <summary>
/// The column for notices of kills, newcomers and the like. It begins below whatever is at the top of the same side (<see cref="NoticeObstacle"/>), and is
/// hidden during the close-up of a winner, or while a banner's text is at the same height.
/// </summary>
[RequireComponent(typeof(CanvasGroup))]
public sealed class NoticeColumn : ScriptBehaviour
{
    private const float Gap = 12;

    protected override void LateUpdate()
    {
        GetComponent<CanvasGroup>()!.alpha = GameMgr.ins.Alive()?.Banner.HasTextOverNotices == true ? 0 : 1 - (CloseUp.ins.Alive()?.Progress ?? 0);
        var area = (RectTransform)transform;
        var top = -NoticeObstacle.Bottom - Gap;
        if (area.anchoredPosition.y != top)
        {
            area.anchoredPosition = area.anchoredPosition with { y = top };
        }
    }
}

/// <summary>Marks an object, such as a counter, below which the <see cref="NoticeColumn"/> has to begin.</summary>
public sealed class NoticeObstacle : ScriptBehaviour
{
    private static readonly List<NoticeObstacle> s_shown = [];

    /// <summary>The distance from the upper edge of the screen to the lower edge of the lowest such object.</summary>
    internal static float Bottom
    {
        get
        {
            var bottom = 0f;
            foreach (var obstacle in s_shown)
            {
                var area = (RectTransform)obstacle.transform;
                bottom = Math.Max(bottom, ((RectTransform)area.parent!).rect.yMax - area.localPosition.y - area.rect.yMin);
            }
            return bottom;
        }
    }

    protected override void OnEnable() => s_shown.Add(this);

    protected override void OnDisable() => s_shown.Remove(this);
}
