using Client.Player;

namespace Client.Modes;

/// <summary>Detects a weapon that lies unused near the training dummy: the player may need a hint.</summary>
internal sealed class NearbyWeaponDetector
{
    private const float MaxDistance = 4;
    private const float HintDelay = 5;

    private float _secondsNearDummy;

    /// <summary>Called once per frame. True each time that the weapon has lain there for long enough for a hint.</summary>
    public bool ShouldReportWeapon(PlayerRootScript? dummy, GameObject? weapon)
    {
        if (dummy == null || weapon == null || Vector3.Distance(dummy.torsoTransform.position, weapon.transform.position) > MaxDistance)
        {
            _secondsNearDummy = 0;
            return false;
        }
        _secondsNearDummy += Time.deltaTime;
        if (_secondsNearDummy < HintDelay)
        {
            return false;
        }
        _secondsNearDummy = 0;
        return true;
    }
}
