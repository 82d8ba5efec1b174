using Client.Player;

namespace Client.Playground;

/// <summary>Gives its fighter the next or the previous weapon when a key is pressed.</summary>
internal sealed class WeaponChooser : ScriptBehaviour
{
    private PlayerAggress _aggress = null!;

    protected override void Awake() => _aggress = GetComponent<PlayerAggress>()!;

    protected override void Update()
    {
        var step = (Input.GetKeyDown(KeyCode.Alpha2) ? 1 : 0) - (Input.GetKeyDown(KeyCode.Alpha1) ? 1 : 0);
        if (step != 0)
        {
            _aggress.AssignArmer(Math.Max(1, _aggress.WeaponId + step));
        }
    }
}
