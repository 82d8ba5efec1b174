/*
 * Replaces the base class's Start without calling it, so it explodes whatever blastSelfAct says,
 * either at once or from a coroutine.
 */
using System.Collections;

namespace Client.Weapons;

/// <summary>An explosion that waits a while.</summary>
public sealed class DelayBlastObject : BlastObject
{
    private const float MinDelay = 0.001f;

    /// <summary>Seconds.</summary>
    public float delayTime;

    protected override void Start()
    {
        // Comes first because Blast credits its damage to the damager found here.
        FindDamager();
        if (delayTime > MinDelay)
        {
            StartCoroutine(BlastDelayed());
        }
        else
        {
            Blast(playEffect: true);
        }
    }

    private IEnumerator BlastDelayed()
    {
        yield return new WaitForSeconds(delayTime);
        Blast(playEffect: true);
    }
}
