using Client.Core;
using Client.Data;
using Client.Weapons;

namespace Client.Modes;

/// <summary>The one weapon that lies about in the hub. When it is gone, another one comes after a while.</summary>
internal sealed class HubWeapon(SceneGameLogin hub)
{
    private const float ReplacementTime = 5;
    private const int SpawnId = 1;

    private bool hasStartSpawnWeapons;

    /// <summary>Off while a weapon gives way to the next one.</summary>
    private bool WeaponRevive;
    private int[] spawnWeaponIds = [];
    private GameObject? spawnWeapon;
    private Coroutine? createWeaponCoroutne;

    public GameObject? Lying => spawnWeapon == null ? null : spawnWeapon;

    public void Start()
    {
        hasStartSpawnWeapons = WeaponRevive = true;
        spawnWeaponIds = ConfigLoader._ConfigGeneral?.loginSceneSpawnWeaponIds ?? [];
        RandomCreateOneWeapon();
    }

    public void Stop()
    {
        hasStartSpawnWeapons = WeaponRevive = false;
        Object.Destroy(spawnWeapon);
        spawnWeapon = null;
    }

    /// <summary>Weapons count from 0 here.</summary>
    public void Set(int[] ids)
    {
        spawnWeaponIds = ids;
        RandomCreateOneWeapon();
    }

    public GameObject? Spawn(int weaponId)
    {
        if (weaponId <= 0)
        {
            return null;
        }
        if (Lying is { } before)
        {
            var mayRevive = WeaponRevive;
            WeaponRevive = false;
            Object.DestroyImmediate(before);
            WeaponRevive = mayRevive;
        }
        spawnWeapon = WeaponsLoader.ins?.LoadSpawn(weaponId - 1, true, null, false);
        if (spawnWeapon == null)
        {
            Debug.LogError("Can not find weapon index =" + weaponId);
            return null;
        }
        spawnWeapon.SetActive(true);
        spawnWeapon.FetchComponent<WeaponDestroyInLogin>();
        spawnWeapon.GetComponent<WeaponArmer>()?.Init(SpawnId, weaponId);
        foreach (var part in spawnWeapon.GetComponentsInChildren<Transform>(true))
        {
            part.gameObject.layer = ConstLayers.Terrain;
        }
        if (spawnWeapon.GetComponent<Rigidbody>() is { } body)
        {
            body.isKinematic = false;
        }
        return spawnWeapon;
    }

    public void OneWeaponDestroyed()
    {
        if (WeaponRevive && hub != null)
        {
            hub.StopCoroutine(createWeaponCoroutne);
            createWeaponCoroutne = hub.StartCoroutine(CreateLater());
        }
    }

    private System.Collections.IEnumerator CreateLater()
    {
        yield return new WaitForSeconds(ReplacementTime);
        RandomCreateOneWeapon();
    }

    private void RandomCreateOneWeapon()
    {
        if (!hasStartSpawnWeapons || spawnWeaponIds.Length == 0 || Lying is not null || hub.IsLocalPlayerArmed)
        {
            return;
        }
        if (Spawn(spawnWeaponIds[Random.Range(0, spawnWeaponIds.Length)] + 1) is { } made)
        {
            made.transform.position = hub.spawnPoint;
        }
    }
}
