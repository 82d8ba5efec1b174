using Client.Match;

namespace Client.Playground;

/// <summary>A place where a weapon lies, and a moment after it was taken another one.</summary>
internal sealed class WeaponStand : ScriptBehaviour
{
    private const float Pause = 2;

    public int weaponId;

    private GameObject? _weapon;
    private float _waited = Pause;

    protected override void FixedUpdate()
    {
        _waited = _weapon == null ? _waited + Time.fixedDeltaTime : 0;
        if (_waited > Pause && MultiPlayerMgr.ins is { } battle)
        {
            _weapon = battle.OnSpawnWeapon(weaponId, battle.AutoGenSpawnIdBaseOnThisMap());
            if (_weapon != null)
            {
                _weapon.transform.position = transform.position + Vector3.up * 1.2f;
            }
        }
    }
}
