namespace Client.Presentation;

/// <summary>Destroys its object after it has been active for some seconds.</summary>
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
