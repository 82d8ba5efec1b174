using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>A loose weapon that a level has from the start.</summary>
public sealed class FixedMapSpawnWeapon : ScriptBehaviour, ISyncableObject
{
    private const float Lifetime = 60;

    /// <summary>The kind of weapon, counted from 1.</summary>
    public int WeaponIndex = 2;

    [NotCloned] public int SpawnId { get; private set; } = -1;

    public SyncableObjectKind Kind => SyncableObjectKind.PlacedWeapon;

    public void SetId(int number)
    {
        SpawnId = number;
        GetComponent<WeaponArmer>()?.Init(SpawnId, WeaponIndex);
    }

    /// <summary>When the level begins, the weapon is detached from it.</summary>
    public void SetLevelRunning(bool running)
    {
        if (running)
        {
            transform.SetParent(null, true);
            gameObject.layer = ConstLayers.Terrain;
        }
    }

    public void Unregister() { }

    protected override void Start()
    {
        this.FetchComponent<DestroyWhenSceneChanged>();
        this.FetchComponent<DestroyAfterTime>().time = Lifetime;
        GetComponent<WeaponArmer>()?.Init(SpawnId, WeaponIndex);
    }
}
