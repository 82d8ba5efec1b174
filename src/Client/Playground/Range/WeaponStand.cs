using Client.Multiplayer;

namespace Client.Playground;

/// <summary>Holds a weapon in the air, so that fighters have to jump for it, and replaces the weapon a moment after it was taken.</summary>
internal sealed class WeaponStand : ScriptBehaviour
{
    private const float RefillDelay = 2;
    private const float DegreesPerSecond = 60;

    public int weaponId;

    private GameObject? _weapon;
    private float _secondsEmpty = RefillDelay;

    protected override void FixedUpdate()
    {
        _secondsEmpty = _weapon == null ? _secondsEmpty + Time.fixedDeltaTime : 0;
        if (_secondsEmpty > RefillDelay && MultiPlayerMgr.ins is { } battle)
        {
            _weapon = battle.OnSpawnWeapon(weaponId, battle.AutoGenSpawnIdBaseOnThisMap());
            if (_weapon != null)
            {
                _weapon.GetComponent<Rigidbody>()!.isKinematic = true;
            }
        }
        if (_weapon != null)
        {
            _weapon.transform.SetPositionAndRotation(transform.position, Quaternion.Euler(0, (float)(Time.fixedTime * DegreesPerSecond % 360), 0));
        }
    }
}
