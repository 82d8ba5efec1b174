using Client.Ai;
using Client.MapObjects;
using Client.Player;

namespace Client.Hud;

/// <summary>Lies over the level, but turns pale while a fighter or something deadly is behind it.</summary>
[RequireComponent(typeof(CanvasGroup))]
public sealed class SeeThrough : ScriptBehaviour
{
    private const float Pale = 0.3f;

    /// <summary>Real seconds between two looks behind it.</summary>
    private const float Interval = 0.1f;

    /// <summary>Of the whole opacity, in a real second.</summary>
    private const float Speed = 5;

    /// <summary>How deep the stage is, to each side.</summary>
    private const float Depth = 4;

    private static readonly Collider[] s_found = new Collider[64];

    private float _sinceLook;
    private bool _hidesSomething;

    /// <summary>Whether it is worth seeing.</summary>
    internal static bool Matters(Collider thing) =>
        Danger.IsDeadly(thing.gameObject) ? thing.GetComponent<EdgeBox>() == null : thing.GetComponentInParent<PlayerRootScript>() is { info.isNotAlive: false };

    protected override void LateUpdate()
    {
        _sinceLook += Time.unscaledDeltaTime;
        if (_sinceLook > Interval)
        {
            _sinceLook = 0;
            _hidesSomething = Camera.main is { orthographic: true } camera && HidesSomething(camera);
        }
        var group = GetComponent<CanvasGroup>()!;
        group.alpha = Mathf.MoveTowards(group.alpha, _hidesSomething ? Pale : 1, Speed * Time.unscaledDeltaTime);
    }

    private bool HidesSomething(Camera level)
    {
        var screen = GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera;
        for (var i = 0; i < transform.childCount; i++)
        {
            if (transform.GetChild(i) is RectTransform { gameObject.activeSelf: true } part && HidesSomething(part, screen, level))
            {
                return true;
            }
        }
        return false;
    }

    private static bool HidesSomething(RectTransform part, Camera? screen, Camera level)
    {
        var area = part.rect;
        var (low, high) = (Behind(area.min), Behind(area.max));
        var (middle, size) = ((low + high) / 2, high - low);
        var count = Physics.OverlapBoxNonAlloc(
            middle with { x = 0 }, new Vector3(Depth, Math.Abs(size.y) / 2, Math.Abs(size.z) / 2), s_found, triggers: QueryTriggerInteraction.Collide);
        for (var i = 0; i < count; i++)
        {
            if (Matters(s_found[i]))
            {
                return true;
            }
        }
        return false;

        Vector3 Behind(Vector2 corner) =>
            level.ScreenToWorldPoint(RectTransformUtility.WorldToScreenPoint(screen, part.TransformPoint(corner)));
    }
}
