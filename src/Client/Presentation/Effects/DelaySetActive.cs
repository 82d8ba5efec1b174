/*
 * Adds up frame time only while a target is set; once the delay is reached, it activates the
 * target and removes just this component.
 */
namespace Client.Presentation;

/// <summary>Activates an object after a delay.</summary>
public sealed class DelaySetActive : ScriptBehaviour
{
    public float delayTime = 1;
    public GameObject? target;

    [NotCloned] public float curTime;

    protected override void Update()
    {
        if (target == null)
        {
            return;
        }
        curTime += Time.deltaTime;
        if (curTime >= delayTime)
        {
            target.SetActive(true);
            Destroy(this);
        }
    }
}
