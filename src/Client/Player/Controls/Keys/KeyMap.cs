using Client.Multiplayer;
using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>The player's actions. Scripts know them by their numbers, so new ones come last.</summary>
public enum PlayerAction
{
    Left,
    Right,
    Jump,
    Crouch,
    Fire,
    Throw,
    Shield,
    Emote,
}

/// <summary>An action, its name for the player, and its keys.</summary>
public sealed record KeyBinding(PlayerAction Action, string ActionName, params KeyCode[] Keys)
{
    /// <summary>The keys that a short explanation names: the first, and if that is a mouse button, also one on the keyboard.</summary>
    public KeyCode[] Main => IsOnMouse(Keys[0]) && Array.FindLast(Keys, static key => !IsOnMouse(key)) is var key and not KeyCode.None ? [Keys[0], key] : [Keys[0]];

    internal static bool IsOnMouse(KeyCode key) => key is >= KeyCode.Mouse0 and <= KeyCode.Mouse6;
}

/// <summary>The player's key bindings for fights, mouse buttons included. Screens that explain the controls show this list.</summary>
public static class KeyMap
{
    private const string Preference = "keys_";

    /// <summary>In the order of <see cref="PlayerAction"/>.</summary>
    private static readonly KeyBinding[] s_defaults =
    [
        new(PlayerAction.Left, "Walk left", KeyCode.A, KeyCode.LeftArrow),
        new(PlayerAction.Right, "Walk right", KeyCode.D, KeyCode.RightArrow),
        new(PlayerAction.Jump, "Jump", KeyCode.W, KeyCode.UpArrow, KeyCode.Space),
        new(PlayerAction.Crouch, "Crouch", KeyCode.S, KeyCode.DownArrow),
        new(PlayerAction.Fire, "Punch, swing, shoot", KeyCode.Mouse0, KeyCode.J),
        new(PlayerAction.Throw, "Throw the weapon", KeyCode.Mouse1, KeyCode.Q, KeyCode.K),
        new(PlayerAction.Shield, "Raise the shield", KeyCode.LeftShift, KeyCode.F, KeyCode.L),
        new(PlayerAction.Emote, "Emotes", KeyCode.E),
    ];

    public static IReadOnlyList<KeyBinding> All { get; private set; } =
        Array.ConvertAll(s_defaults, static binding => binding with { Keys = [.. binding.Keys] });

    /// <summary>Loads the bindings that the player has saved. <see cref="Reset"/> returns to the defaults.</summary>
    public static void Load() => All = Array.ConvertAll(s_defaults, static binding => binding with { Keys = LoadKeys(binding) });

    /// <summary>Replaces one of an action's keys.</summary>
    /// <param name="slot">Which of the keys, from 0.</param>
    public static void Change(PlayerAction action, int slot, KeyCode key)
    {
        var keys = All[(int)action].Keys;
        // If the action already has the key, the two are swapped.
        var oldSlot = Array.IndexOf(keys, key);
        if (oldSlot >= 0)
        {
            keys[oldSlot] = keys[slot];
        }
        keys[slot] = key;
        Preferences.SetString(Preference + action, string.Join(' ', keys));
    }

    public static void Reset()
    {
        foreach (var binding in s_defaults)
        {
            Preferences.DeleteKey(Preference + binding.Action);
        }
        Load();
    }

    /// <summary>True if the key has more than one action.</summary>
    public static bool IsShared(KeyCode key) => All.Count(binding => binding.Keys.Contains(key)) > 1;

    public static bool IsHeld(PlayerAction action) => AnyKey(action, Input.GetKey);

    public static bool WasPressed(PlayerAction action) => AnyKey(action, Input.GetKeyDown);

    /// <summary>Drops queued presses of fight keys except for the last of each, or the fighter would go on long after the player has stopped.</summary>
    public static void DropQueuedPresses() => Input.DropQueuedPresses(IsFightInput);

    /// <summary>
    /// True if the key now controls the local fighter and nothing else: if it also selected buttons in menus, the next Return would press one by accident.
    /// In the hub and in the lobbies of rooms keys do both, or players without a mouse couldn't reach the menus there.
    /// </summary>
    public static bool IsFightKey(KeyCode key) =>
        PlayerRootScript.self != null && IHub.Live is null && IMatch.Live is not { IsInRoomLobby: true } && IsFightInput(key, default);

    /// <summary>Returns a new array with the saved keys. Keys that can't be read are replaced by the default ones.</summary>
    private static KeyCode[] LoadKeys(KeyBinding binding)
    {
        var saved = Preferences.GetString(Preference + binding.Action, "").Split(' ');
        return [.. binding.Keys.Select((key, index) =>
            index < saved.Length && Enum.TryParse<KeyCode>(saved[index], out var chosen) && Enum.IsDefined(chosen) ? chosen : key)];
    }

    /// <summary>While the player chooses an emote, the arrows select it.</summary>
    private static bool IsUsedByEmoteWheel(PlayerAction action, KeyCode key) =>
        key is >= KeyCode.UpArrow and <= KeyCode.LeftArrow && action != PlayerAction.Emote && IsHeld(PlayerAction.Emote);

    /// <summary>False for keys without an action, and for those that go to a panel, a control under the mouse, or the choice of an emote.</summary>
    private static bool IsFightInput(KeyCode key, Vector2 mouse) => !EventSystem.hasKeyboardFocus
        && !(KeyBinding.IsOnMouse(key) && EventSystem.current?.FindAt(mouse) is not null)
        && All.Any(binding => binding.Keys.Contains(key) && !IsUsedByEmoteWheel(binding.Action, key));

    private static bool AnyKey(PlayerAction action, Func<KeyCode, bool> test)
    {
        // The keys go to a panel or a text field.
        if (EventSystem.hasKeyboardFocus)
        {
            return false;
        }
        foreach (var key in All[(int)action].Keys)
        {
            if (test(key) && !IsUsedByEmoteWheel(action, key))
            {
                return true;
            }
        }
        return false;
    }
}
