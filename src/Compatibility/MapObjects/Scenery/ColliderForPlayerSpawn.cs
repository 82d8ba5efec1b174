namespace Client.MapObjects;

/// <summary>A barrier that vanishes a while after the level has begun and made its collider solid.</summary>
public sealed class ColliderForPlayerSpawn : ScriptBehaviour
{
    public float timeToDestroy;

    private float _time;
    private BoxCollider? _collider;

    protected override void Start() => _collider = GetComponent<BoxCollider>();

    protected override void Update()
    {
        if (_collider == null || _collider.isTrigger)
        {
            return;
        }
        _time += Time.deltaTime;
        if (_time > timeToDestroy)
        {
            Destroy(gameObject);
        }
    }
}
