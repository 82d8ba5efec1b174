using System.Collections;

namespace Client.MapObjects;

/// <summary>A link of a chain that holds a structure, or hangs from it.</summary>
public sealed class MapObjectJointNode : MapObjectDestructible
{
    private const int FramesBeforePush = 5;
    private const float PushRadius = 0.2f;

    /// <summary>Whether the link above falls, too, when this one breaks.</summary>
    public bool isCanAutoDetroyPreviousIndex = true;

    /// <summary>The impulse that throws it off when it breaks or falls.</summary>
    public float onDestroyForce = 500;

    private Rigidbody? _rigidbody;
    private Joint? _joint;

    /// <summary>Whether its chain is one of those that hold the structure.</summary>
    [NotCloned] public bool isTop;

    /// <summary>The index of its chain, and its own index in that chain.</summary>
    [NotCloned] public int jointIndex;
    [NotCloned] public int jointNodeIndex;

    /// <summary>Detaches the link, which falls and is removed later.</summary>
    public void Release()
    {
        if (_rigidbody != null)
        {
            _rigidbody.isKinematic = false;
        }
        Destroy(_joint);
        Destroy(isShowOnDestroyEffect: false, isPlayOnDestroyAudio: true, isBroadcastDestroyEvent: false);
    }

    public override void Destroy(bool isShowOnDestroyEffect, bool isPlayOnDestroyAudio, bool isBroadcastDestroyEvent)
    {
        if (gameObject.activeInHierarchy)
        {
            StartCoroutine(Push());
        }
        base.Destroy(isShowOnDestroyEffect, isPlayOnDestroyAudio, isBroadcastDestroyEvent);
    }

    protected override void OnStart()
    {
        base.OnStart();
        _rigidbody = GetComponent<Rigidbody>();
        _joint = GetComponent<Joint>();
    }

    private IEnumerator Push()
    {
        for (var i = 0; i < FramesBeforePush; i++)
        {
            yield return null;
        }
        if (_rigidbody != null)
        {
            _rigidbody.AddExplosionForce(onDestroyForce, transform.position, PushRadius, 1, ForceMode.Impulse);
        }
    }
}
