using Client.Player;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>Breaks after a number of hit points, hits or seconds, and is removed a while later, unlike a <see cref="MapObjectOfDestructible"/>.</summary>
public class MapObjectDestructible : HittableMapObject
{
    public DestroyWay eDestroyWay = DestroyWay.HP;

    /// <summary>The remaining hit points or hits; or the seconds that it lasts, which damage shortens.</summary>
    public int value = 1;

    /// <summary>Played at a hit that doesn't break it.</summary>
    public AudioClip? calculateAudioClip;
    public GameObject? onDestroyEffectPrefab;
    public AudioClip? onDestroyAudioClip;

    /// <summary>Seconds from its breaking to its removal.</summary>
    public float delayDestroyThisGameObjectTime = 10;

    /// <summary>When its lifetime began; infinite while none is running.</summary>
    private double _startTime = double.PositiveInfinity;
    private double _removalTime = double.PositiveInfinity;

    /// <summary>Raised once, when it breaks.</summary>
    private Action<MapObjectDestructible>? _destroyEvent;

    public enum DestroyWay
    {
        Time,
        /// <summary>After a number of hits.</summary>
        Times,
        HP,
    }

    public void AddDestroyEvent(Action<MapObjectDestructible> callback) => _destroyEvent += callback;

    public void RemoveDestroyEvent(Action<MapObjectDestructible> callback) => _destroyEvent -= callback;

    public override void Calculate(int damage, PlayerRootScript? damager, in RaycastHit hit, Vector3 direction)
    {
        value -= eDestroyWay == DestroyWay.Times ? 1 : damage;
        SendMapCustomCmd(value);
    }

    /// <summary>Breaks the object on this client; it is removed later.</summary>
    public virtual void Destroy(bool isShowOnDestroyEffect, bool isPlayOnDestroyAudio, bool isBroadcastDestroyEvent)
    {
        if (isShowOnDestroyEffect)
        {
            OneShotEffect.Show(onDestroyEffectPrefab, transform.position, transform.rotation);
        }
        if (isPlayOnDestroyAudio)
        {
            BattleSound.PlayAt(transform.position, onDestroyAudioClip);
        }
        _startTime = float.PositiveInfinity;
        _removalTime = Time.fixedTime + delayDestroyThisGameObjectTime;
        if (isBroadcastDestroyEvent)
        {
            var listeners = _destroyEvent;
            _destroyEvent = null;
            SafeInvoker.CallAll(listeners, this);
        }
    }

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd;
        if (eDestroyWay == DestroyWay.Time)
        {
            _startTime = Time.fixedTime;
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        value = cmd;
        if (cmd < 1)
        {
            Destroy(true, true, true);
        }
        else
        {
            BattleSound.PlayAt(transform.position, calculateAudioClip);
        }
    }

    protected override void FixedUpdate()
    {
        if (Time.fixedTime > _startTime + value)
        {
            _startTime = float.PositiveInfinity;
            Calculate(value, null, default, transform.forward);
        }
        if (Time.fixedTime > _removalTime)
        {
            Destroy(gameObject);
        }
    }
}
