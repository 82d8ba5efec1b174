namespace Client.MapObjects;

/// <summary>Holds the fighters until the level has begun, and then for a while.</summary>
public sealed class ColliderForPlayerSpawn : ScriptBehaviour
{
    public float timeToDestroy;

    private float time;
    private BoxCollider? collider;

    protected override void Start() => collider = GetComponent<BoxCollider>();

    protected override void Update()
    {
        if (collider == null || collider.isTrigger)
        {
            return;
        }
        time += Time.deltaTime;
        if (time > timeToDestroy)
        {
            Destroy(gameObject);
        }
    }
}
