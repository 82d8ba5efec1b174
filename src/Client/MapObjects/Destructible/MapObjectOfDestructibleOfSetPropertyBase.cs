namespace Client.MapObjects;

/// <summary>Does something when an object breaks; some subclasses do it again at each further hit.</summary>
public abstract class MapObjectOfDestructibleOfSetPropertyBase : ScriptBehaviour
{
    /// <summary>What has to break; null for the object that has this component.</summary>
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
