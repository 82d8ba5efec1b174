using Base;
using Client.Core;

namespace Client.Presentation;

/// <summary>Plays an effect from the pool, which gets it back when this object is destroyed.</summary>
public sealed class PlayEffectWhenStartForRecycleable : ScriptBehaviour
{
    private GameObject? _eff;

    /// <summary>The template of the effect.</summary>
    public GameObject? effectRecycle;

    /// <summary>Detaches a reused effect from its former parent. Only <see cref="followThis"/> makes the effect move with this object.</summary>
    public bool forceParentNull = true;

    public bool followThis;

    protected override void Start()
    {
        _eff = GameObjectPool.Alloc(effectRecycle);
        if (_eff == null)
        {
            return;
        }
        _eff.SetActive(true);
        if (forceParentNull)
        {
            _eff.transform.SetParent(null);
        }
        if (followThis)
        {
            var follower = _eff.FetchComponent<FollowPositionUpdate>();
            (follower.target, follower.local) = (transform, false);
        }
        OneShotEffect.Restart(_eff.transform);
    }

    protected override void OnDestroy() => GameObjectPool.Recycle(ref _eff);
}
