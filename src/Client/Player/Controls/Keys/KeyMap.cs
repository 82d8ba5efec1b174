using EngineApi.EventSystems;

namespace Client.Player;

public enum PlayerKey
{
    Left,
    Right,
    Jump,
    Crouch,
    Fire,
    Throw,
    Shield,
}

/// <summary>What a key does, in words for the player.</summary>
public sealed record KeyBinding(PlayerKey Action, string About, params KeyCode[] Keys);

/// <summary>The keys and mouse buttons of a fight. Screens that explain the controls show this list.</summary>
public static class KeyMap
{
    public static IReadOnlyList<KeyBinding> All { get; } =
    [
        new(PlayerKey.Left, "Walk left", KeyCode.A, KeyCode.LeftArrow),
        new(PlayerKey.Right, "Walk right", KeyCode.D, KeyCode.RightArrow),
        new(PlayerKey.Jump, "Jump", KeyCode.W, KeyCode.UpArrow, KeyCode.Space),
        new(PlayerKey.Crouch, "Crouch", KeyCode.S, KeyCode.DownArrow),
        new(PlayerKey.Fire, "Punch, swing, shoot", KeyCode.Mouse0, KeyCode.J),
        new(PlayerKey.Throw, "Throw the weapon", KeyCode.Mouse1, KeyCode.Q, KeyCode.K),
        new(PlayerKey.Shield, "Raise the shield", KeyCode.LeftShift, KeyCode.F, KeyCode.L),
    ];

    public static bool IsHeld(PlayerKey action) => Any(action, Input.GetKey);

    public static bool WentDown(PlayerKey action) => Any(action, Input.GetKeyDown);

    private static bool Any(PlayerKey action, Func<KeyCode, bool> test)
    {
        // While a panel has the keyboard, nobody fights behind it.
        if (EventSystem.current is { navigationRoot: { } panel } && panel != null)
        {
            return false;
        }
        foreach (var key in All[(int)action].Keys)
        {
            if (test(key))
            {
                return true;
            }
        }
        return false;
    }
}
