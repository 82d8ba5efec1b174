/*
 * Turns the mouse's offset from the torso into the aim in PlayerOpt each frame, then reads the
 * buttons.
 */
namespace Client.Player;

/// <summary>Aims its character at the mouse: the left button punches and shoots, the right one throws the weapon.</summary>
public sealed class MouseFight : ScriptBehaviour
{
    private PlayerRootScript _player = null!;

    protected override void Awake() => _player = GetComponent<PlayerRootScript>()!;

    protected override void Update()
    {
        if (Camera.main is not { } camera || camera == null)
        {
            return;
        }
        var controls = _player.playerOpt;
        var way = camera.ScreenToWorldPoint(Input.mousePosition) - _player.rigTorso.position;
        // While the stick points sideways, the mouse leaves the facing alone.
        if (controls.StickX == 0)
        {
            _player.isLookRightNow = way.z < 0;
        }
        // Right on the screen is negative z, hence the sign.
        controls.aim = Aiming.Towards(-way.z, way.y);
        if (Input.GetMouseButtonDown(0))
        {
            controls.fire.Press();
        }
        if (Input.GetMouseButtonUp(0))
        {
            controls.fire.Release();
        }
        if (Input.GetMouseButtonDown(1))
        {
            // Needs the aim set above, whose setter turns the aim target at once.
            _player.aggress.ThrowWeapon();
        }
    }
}
