using Client.Player;

namespace Client.Modes;

/// <summary>Notices a weapon that lies beside the dummy while nobody takes it: the player may need a hint.</summary>
internal sealed class NearbyWeaponDetector
{
    private const float Near = 4;
    private const float Patience = 5;

    private float _weaponSurroundTime;

    public bool IsLongBeside(PlayerRootScript? dummy, GameObject? weapon)
    {
        if (dummy == null || weapon == null || Vector3.Distance(dummy.torsoTransform.position, weapon.transform.position) > Near)
        {
            _weaponSurroundTime = 0;
            return false;
        }
        _weaponSurroundTime += Time.deltaTime;
        if (_weaponSurroundTime < Patience)
        {
            return false;
        }
        _weaponSurroundTime = 0;
        return true;
    }
}
