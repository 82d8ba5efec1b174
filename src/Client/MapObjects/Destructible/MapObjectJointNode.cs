using System.Collections;

namespace Client.MapObjects;

/// <summary>One link of a hanging chain.</summary>
public sealed class MapObjectJointNode : MapObjectDestructible
{
    private const int FramesToPush = 5;
    private const float PushRadius = 0.2f;

    /// <summary>The link above it goes with it.</summary>
    public bool isCanAutoDetroyPreviousIndex = true;

    /// <summary>The push that tears it off.</summary>
    public float onDestroyForce = 500;

    private Rigidbody? mRigidbody;
    private Joint? mJoint;

    [NotCopied] public bool isTop;

    /// <summary>Its chain, and its place in it.</summary>
    [NotCopied] public int jointIndex;
    [NotCopied] public int jointNodeIndex;

    /// <summary>Lets go of what it hangs from.</summary>
    public void Release()
    {
        if (mRigidbody != null)
        {
            mRigidbody.isKinematic = false;
        }
        Destroy(mJoint);
        Destroy(false, true, false);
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
        mRigidbody = GetComponent<Rigidbody>();
        mJoint = GetComponent<Joint>();
    }

    private IEnumerator Push()
    {
        for (var i = 0; i < FramesToPush; i++)
        {
            yield return null;
        }
        if (mRigidbody != null)
        {
            mRigidbody.AddExplosionForce(onDestroyForce, transform.position, PushRadius, 1, ForceMode.Impulse);
        }
    }
}
