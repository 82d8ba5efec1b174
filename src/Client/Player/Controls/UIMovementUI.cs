using Client.Core;
using Client.Weapons;

namespace Client.Player;

/// <summary>All on-screen controls of a fight. Hiding them releases each of them.</summary>
public sealed class UIMovementUI : SceneSingleton<UIMovementUI>
{
    /// <summary>The name of the setting: 1 shows the on-screen controls, which players with a keyboard don't need.</summary>
    public const string PreferenceKey = "ShowTouchControls";

    /// <summary>Set by scenes that show what the controls do.</summary>
    public static bool IsVisibilitySettingIgnored { get; set; }

    /// <summary>False while there is nothing to control, as for spectators: then the controls are hidden whatever the setting says.</summary>
    private bool _areUsable = true;

    /// <summary>Shows or hides the controls, if the scene has any. They only appear if the player has switched them on, or if the scene demands it.</summary>
    public static void TrySetActive(bool active)
    {
        if (ins is { } controls)
        {
            controls._areUsable = active;
            Refresh();
        }
    }

    /// <summary>Applies the player's setting.</summary>
    public static void Refresh()
    {
        if (ins is not { } controls)
        {
            return;
        }
        var active = controls._areUsable && (IsVisibilitySettingIgnored || Preferences.GetInt(PreferenceKey) == 1);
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

    protected override void Awake()
    {
        base.Awake();
        PlayerRootScript.SelfBossFormChanged += OnBossFormChanged;
        PlayerHealth.SelfDied += OnSelfDied;
    }

    protected override void Start() => Refresh();

    protected override void OnDestroy()
    {
        PlayerRootScript.SelfBossFormChanged -= OnBossFormChanged;
        PlayerHealth.SelfDied -= OnSelfDied;
        base.OnDestroy();
    }

    /// <summary>A boss has no use for jumps, throws and shields.</summary>
    private static void OnBossFormChanged(bool isBoss)
    {
        if (isBoss)
        {
            ThrowJoyStick.HideJoyStick();
            BlockJoystick.HideJoyStick();
            JumpBtn.HideJoyStick();
        }
        else
        {
            ThrowJoyStick.ResumeJoyStick();
            BlockJoystick.ResumeJoyStick();
            JumpBtn.ResumeJoyStick();
        }
    }

    private static void OnSelfDied()
    {
        BlockJoystick.ins?.resetImage();
        ThrowJoyStick.ins?.resetImage();
    }
}
