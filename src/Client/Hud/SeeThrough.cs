using Client.Ai;
using Client.MapObjects;
using Client.Player;
using Client.Presentation;

namespace Client.Hud;

/// <summary>Something to read over the level that fades while a fighter or a deadly object is behind it.</summary>
[RequireComponent(typeof(CanvasGroup))]
public sealed class SeeThrough : CaptionObstacle
{
    private const float FadedAlpha = 0.3f;

    /// <summary>Real seconds between two checks for objects behind it.</summary>
    private const float CheckInterval = 0.1f;

    /// <summary>How much the opacity changes in a real second.</summary>
    private const float Speed = 5;

    /// <summary>Half the depth of the level.</summary>
    private const float HalfDepth = 4;

    private static readonly Collider[] s_found = new Collider[64];

    private float _sinceCheck;
    private bool _hidesSomething;

    /// <summary>Whether players have to see the object: a living fighter, or something deadly other than the edge of the level.</summary>
    internal static bool IsRelevant(Collider collider) =>
        Hazards.IsDeadly(collider.gameObject) ? collider.GetComponent<EdgeBox>() == null
            : collider.GetComponentInParent<PlayerRootScript>() is { info.isNotAlive: false };

    protected override void LateUpdate()
    {
        base.LateUpdate();
        _sinceCheck += Time.unscaledDeltaTime;
        if (_sinceCheck > CheckInterval)
        {
            _sinceCheck = 0;
            _hidesSomething = HidesSomething();
        }
        var group = GetComponent<CanvasGroup>()!;
        group.alpha = Mathf.MoveTowards(group.alpha, _hidesSomething ? FadedAlpha : 1, Speed * Time.unscaledDeltaTime);
    }

    private bool HidesSomething()
    {
        var area = GetPreferredArea();
        var count = Physics.OverlapBoxNonAlloc(
            new Vector3(0, area.center.y, -area.center.x), new Vector3(HalfDepth, area.height / 2, area.width / 2), s_found,
            triggers: QueryTriggerInteraction.Collide);
        for (var i = 0; i < count; i++)
        {
            if (IsRelevant(s_found[i]))
            {
                return true;
            }
        }
        return false;
    }
}
