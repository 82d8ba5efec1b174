namespace Client.Presentation;

/// <summary>Destroys its object when so many seconds have passed in which it was active.</summary>
public sealed class DestroyAfterTime : ScriptBehaviour
{
    public float time = 10;

    protected override void Update()
    {
        time -= Time.deltaTime;
        if (time <= 0)
        {
            Destroy(gameObject);
        }
    }
}
