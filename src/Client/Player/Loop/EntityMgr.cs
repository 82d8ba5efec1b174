using Client.Core;

namespace CharacterLoop;

/// <summary>Manages the characters that the systems update. New ones are added before the systems run, destroyed ones removed afterwards.</summary>
public sealed class EntityMgr : Singleton<EntityMgr>
{
    private readonly List<Entity> _list = [];
    private readonly Queue<Entity> _created = new();
    private readonly Queue<Entity> _deleted = new();

    /// <summary>True while the systems run, when no character can be added or removed.</summary>
    public bool list_lock { get; private set; }

    /// <summary>All characters.</summary>
    public IReadOnlyList<Entity> list => _list;

    public Entity CreateEntity()
    {
        var entity = Entity.Alloc();
        _created.Enqueue(entity);
        return entity;
    }

    public void AddEntity(Entity? entity)
    {
        if (entity is not null && !list_lock && !_list.Contains(entity))
        {
            _list.Add(entity);
        }
    }

    public void RemoveEntity(Entity? entity)
    {
        if (entity is not null && !list_lock)
        {
            _list.Remove(entity);
        }
    }

    public void PreUpdate()
    {
        while (_created.TryDequeue(out var entity))
        {
            AddEntity(entity);
        }
    }

    /// <summary>Runs the systems for contacts, input and attacks. In spite of the name they run once per physics step, not per frame.</summary>
    public void RunFrameSystems() => Run(SystemMgr.SystemUpdater);

    /// <summary>Runs the systems that let characters fly, fall, stand and hold a pose.</summary>
    public void RunStepSystems() => Run(SystemMgr.SystemFixedUpdater);

    /// <summary>Runs the systems that correct the result of a physics step before it is drawn.</summary>
    public void RunAfterStep() => Run(SystemMgr.AfterStep);

    public void FlushDeleted()
    {
        while (_deleted.TryDequeue(out var entity))
        {
            entity._IsInDeleteList = false;
            RemoveEntity(entity);
            Entity.Recycle(entity);
        }
    }

    private void Run(IReadOnlyList<CharacterSystem> systems)
    {
        foreach (var entity in _list)
        {
            if (entity.misc == null)
            {
                // The character has been destroyed.
                entity.IsDirty = true;
            }
            if (entity.IsDirty && !entity._IsInDeleteList)
            {
                entity._IsInDeleteList = true;
                _deleted.Enqueue(entity);
            }
        }
        list_lock = true;
        for (var i = 0; i < systems.Count; i++)
        {
            systems[i].Run(_list);
        }
        list_lock = false;
    }
}
