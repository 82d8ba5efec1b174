using Client.Weapons;

namespace Client.Player;

/// <summary>All on-screen controls of a battle. Hiding them lets every one of them go.</summary>
public sealed class UIMovementUI : ScriptBehaviour
{
    /// <summary>0 for players with a keyboard who don't want to see them.</summary>
    public const string Preference = "ShowTouchControls";

    public static UIMovementUI? ins { get; private set; }

    /// <summary>Does nothing where there are none, and never shows them to players who don't want them.</summary>
    public static void TrySetActive(bool active)
    {
        if (ins is not { } controls)
        {
            return;
        }
        active &= Preferences.GetInt(Preference, 1) == 1;
        controls.gameObject.SetActive(active);
        if (!active)
        {
            FireJoyStick.ins?.ResetJoyStick();
            ThrowJoyStick.ins?.ResetJoyStick();
            BlockJoystick.ins?.ResetJoyStick();
            JoyStick.ins?.ResetJoyStick();
            JumpBtn.ins?.ResetJoyStick();
        }
    }

    protected override void Awake() => ins = this;

    protected override void Start() => TrySetActive(true);

    protected override void OnDestroy()
    {
        if (ReferenceEquals(ins, this))
        {
            ins = null;
        }
    }
}
