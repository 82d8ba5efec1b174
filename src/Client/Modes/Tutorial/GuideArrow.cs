namespace Client.Modes;

/// <summary>Points from the edge of the screen to the tutorial's current goal while that isn't visible.</summary>
public sealed class GuideArrow : ScriptBehaviour
{
    /// <summary>Seconds between two searches for the goal.</summary>
    private const float SearchInterval = 0.2f;

    /// <summary>The part of the screen in which the arrow stays: the tutorial's texts are above it, the on-screen sticks below.</summary>
    private static readonly Rect s_arrowArea = Rect.MinMaxRect(0.07f, 0.3f, 0.93f, 0.8f);

    private Transform? _goal;
    private double _nextCheckAt;

    /// <summary>Points down while it isn't rotated.</summary>
    public RectTransform arrow = null!;

    protected override void LateUpdate()
    {
        if (Time.time >= _nextCheckAt)
        {
            (_nextCheckAt, _goal) = (Time.time + SearchInterval, GuideMgr.ins?.FindGoal());
        }
        var position = _goal != null && Camera.main is { } camera ? (Vector2)camera.WorldToViewportPoint(_goal.position) : s_arrowArea.center;
        var isAway = position.x is < 0 or > 1 || position.y is < 0 or > 1;
        arrow.gameObject.SetActive(isAway);
        if (isAway)
        {
            var edge = new Vector2(
                Math.Clamp(position.x, s_arrowArea.xMin, s_arrowArea.xMax), Math.Clamp(position.y, s_arrowArea.yMin, s_arrowArea.yMax));
            var direction = position - edge;
            arrow.anchorMin = arrow.anchorMax = edge;
            arrow.localRotation = Quaternion.Euler(0, 0, MathF.Atan2(direction.y, direction.x * Screen.width / Screen.height) * Mathf.Rad2Deg + 90);
        }
    }
}
