/*
 * Keeps one loose weapon lying in the hub. Start and SetChoices try to create it at once,
 * ScheduleReplacement after a delay, and all of them end in RandomCreateOneWeapon, which checks
 * whether a weapon is wanted at that moment. Spawn does the actual loading and can also be called
 * directly; it then replaces the current weapon without those checks.
 */
using Client.Core;
using Client.Data;
using Client.Weapons;

namespace Client.Modes;

/// <summary>The only loose weapon in the hub. It is replaced some time after it is destroyed.</summary>
internal sealed class HubWeapon(SceneGameLogin hub)
{
    private const float ReplacementDelay = 5;
    private const int SpawnId = 1;

    private bool _isEnabled;
    private int[] _choices = [];
    private GameObject? _weapon;
    private Coroutine? _creation;

    public GameObject? Current => _weapon.Alive();

    public void Start()
    {
        _isEnabled = true;
        _choices = ConfigLoader._ConfigGeneral?.loginSceneSpawnWeaponIds ?? [];
        RandomCreateOneWeapon();
    }

    public void Stop()
    {
        // This also defuses a replacement that is still waiting: it finds the flag cleared and
        // creates nothing.
        _isEnabled = false;
        Object.Destroy(_weapon);
        _weapon = null;
    }

    /// <summary>Sets the weapons from which the next ones are chosen, by their numbers counted from 0.</summary>
    public void SetChoices(int[] numbers)
    {
        _choices = numbers;
        RandomCreateOneWeapon();
    }

    public GameObject? Spawn(int weaponNumber)
    {
        if (weaponNumber <= 0)
        {
            return null;
        }
        // Destroys at once, not at the end of the frame, so the old and new weapons never coexist.
        Object.DestroyImmediate(Current);
        _weapon = WeaponsLoader.ins?.LoadSpawn(WeaponNumbers.ToZeroBased(weaponNumber), true, null, false);
        if (_weapon == null)
        {
            Debug.LogError("Can not find weapon index =" + weaponNumber);
            return null;
        }
        _weapon.SetActive(true);
        _weapon.FetchComponent<WeaponDestroyInLogin>();
        _weapon.GetComponent<WeaponArmer>()?.Init(SpawnId, weaponNumber);
        foreach (var part in _weapon.GetComponentsInChildren<Transform>(true))
        {
            part.gameObject.layer = ConstLayers.Terrain;
        }
        if (_weapon.GetComponent<Rigidbody>() is { } body)
        {
            body.isKinematic = false;
        }
        return _weapon;
    }

    /// <summary>Creates another weapon after a delay, unless there is one by then.</summary>
    public void ScheduleReplacement()
    {
        if (_isEnabled && hub != null)
        {
            // Restarts the delay, so several calls in a row lead to one replacement, counted from
            // the last call.
            hub.StopCoroutine(_creation);
            _creation = hub.StartCoroutine(CreateLater());
        }
    }

    private System.Collections.IEnumerator CreateLater()
    {
        yield return new WaitForSeconds(ReplacementDelay);
        RandomCreateOneWeapon();
    }

    private void RandomCreateOneWeapon()
    {
        if (!_isEnabled || _choices.Length == 0 || Current is not null || hub.IsLocalPlayerArmed)
        {
            return;
        }
        // Choices count from 0, but Spawn counts from 1 and rejects 0, hence the conversion:
        // choice 0 is passed as 1.
        if (Spawn(WeaponNumbers.ToOneBased(_choices[Random.Range(0, _choices.Length)])) is { } created)
        {
            created.transform.position = hub.spawnPoint;
            created.AddComponent<WeaponGrowth>().StartGrowing();
        }
    }
}
