using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>Assigns the next key that the player presses to an action, and notifies the scripts. Escape can't be chosen, since it closes panels.</summary>
public sealed class KeyCatcher : ScriptBehaviour
{
    /// <summary>For so many seconds mouse buttons don't count: the second half of a double click on the action's key isn't a choice.</summary>
    private const float DoubleClickTime = 0.5f;

    private static readonly KeyCode[] s_keyCodes = Enum.GetValues<KeyCode>();

    [NotCloned] public int action;
    /// <summary>Which of the action's keys the new one replaces, from 0.</summary>
    [NotCloned] public int slot;

    private int _openedFrame;
    private double _openedTime;

    protected override void Update()
    {
        // A panel on top, such as a friend's invitation, gets the keys.
        var isCovered = EventSystem.current?.navigationRoot?.GetComponent<Canvas>()?.sortingOrder > GetComponent<Canvas>()?.sortingOrder;
        SetNavigation(isCovered);
        // The key press that opened this panel doesn't count.
        if (isCovered || Time.frameCount == _openedFrame)
        {
            return;
        }
        foreach (var key in s_keyCodes)
        {
            if (key is not (KeyCode.None or KeyCode.Escape) && Input.GetKeyDown(key)
                && (!KeyBinding.IsOnMouse(key) || Time.unscaledTime - _openedTime > DoubleClickTime))
            {
                enabled = false;
                KeyMap.Change((PlayerAction)action, slot, key);
                Base.Events.ins.FireLua("Settings", "KEYS_CHANGED");
                return;
            }
        }
    }

    // Arrows and Return can be chosen like all other keys, so they mustn't navigate meanwhile.
    protected override void OnEnable()
    {
        (_openedFrame, _openedTime) = (Time.frameCount, Time.unscaledTime);
        SetNavigation(false);
    }

    protected override void OnDisable() => SetNavigation(true);

    private static void SetNavigation(bool isEnabled)
    {
        if (EventSystem.current is { } events)
        {
            events.sendNavigationEvents = isEnabled;
        }
    }
}
