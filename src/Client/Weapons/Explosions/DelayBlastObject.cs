using System.Collections;

namespace Client.Weapons;

/// <summary>An explosion that waits a while.</summary>
public sealed class DelayBlastObject : BlastObject
{
    private const float NoTime = 0.001f;

    /// <summary>Seconds.</summary>
    public float delayTime;

    protected override void Start()
    {
        LearnDamager();
        if (delayTime > NoTime)
        {
            StartCoroutine(BlastLater());
        }
        else
        {
            Blast(true);
        }
    }

    private IEnumerator BlastLater()
    {
        yield return new WaitForSeconds(delayTime);
        Blast(true);
    }
}
