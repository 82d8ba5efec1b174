using Base;
using Client.Core;

namespace Client.Presentation;

/// <summary>Has an effect from the pool beside it as long as it lives.</summary>
public sealed class PlayEffectWhenStartForRecycleable : ScriptBehaviour
{
    private GameObject? eff;

    public GameObject? effectRecycle;

    /// <summary>It stays where it began, or where it is led, and not with the object.</summary>
    public bool forceParentNull = true;

    public bool followThis;

    protected override void Start()
    {
        eff = GameObjectPool.Alloc(effectRecycle);
        if (eff == null)
        {
            return;
        }
        eff.SetActive(true);
        if (forceParentNull)
        {
            eff.transform.SetParent(null);
        }
        if (followThis)
        {
            var follower = eff.FetchComponent<FollowPositionUpdate>();
            (follower.target, follower.local) = (transform, false);
        }
        OneShotEffect.Restart(eff.transform);
    }

    protected override void OnDestroy() => GameObjectPool.Recycle(ref eff);
}
