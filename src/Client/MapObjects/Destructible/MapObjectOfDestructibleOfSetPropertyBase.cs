namespace Client.MapObjects;

/// <summary>Does something when its object breaks; most do it once.</summary>
public abstract class MapObjectOfDestructibleOfSetPropertyBase : ScriptBehaviour
{
    /// <summary>The object to which it reacts; null for the one on the same object.</summary>
    public MapObjectOfDestructible? targetMapObjectOfDestructible;

    protected virtual bool IsOnce => true;

    protected abstract void Apply(MapObjectOfDestructible target);

    protected override void Awake()
    {
        if (targetMapObjectOfDestructible == null)
        {
            targetMapObjectOfDestructible = GetComponent<MapObjectOfDestructible>();
        }
        if (targetMapObjectOfDestructible != null)
        {
            targetMapObjectOfDestructible.destroyEvent += OnDestroyHandler;
        }
    }

    private void OnDestroyHandler(MapObjectOfDestructible target)
    {
        if (IsOnce)
        {
            target.destroyEvent -= OnDestroyHandler;
        }
        Apply(target);
    }
}
