using Base;
using Client.Core;

namespace Client.Presentation;

/// <summary>Plays an effect from the pool as long as its object exists.</summary>
public sealed class PlayEffectWhenStartForRecycleable : ScriptBehaviour
{
    private GameObject? _eff;

    public GameObject? effectRecycle;

    /// <summary>The effect stays where it began, instead of moving with the object, unless <see cref="followThis"/>.</summary>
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
