using EngineApi.EventSystems;

namespace Client.Player;

/// <summary>Waits for the key that an action shall have, and tells the scripts when it came. Escape stays for leaving.</summary>
public sealed class KeyCatcher : ScriptBehaviour
{
    private static readonly KeyCode[] s_all = Enum.GetValues<KeyCode>();

    [NotCopied] public int action;
    [NotCopied] public int place;

    private int _openedAt;

    protected override void Update()
    {
        // What lies over it, like a friend's call, has the keys.
        var isCovered = EventSystem.current?.navigationRoot?.GetComponent<Canvas>()?.sortingOrder > GetComponent<Canvas>()?.sortingOrder;
        SetNavigation(isCovered);
        // The press that has opened it is no answer.
        if (isCovered || Time.frameCount == _openedAt)
        {
            return;
        }
        foreach (var key in s_all)
        {
            if (key is not (KeyCode.None or KeyCode.Escape) && Input.GetKeyDown(key))
            {
                enabled = false;
                KeyMap.Change((PlayerKey)action, place, key);
                Base.Events.ins.FireLua("Settings", "KEYS");
                return;
            }
        }
    }

    // Arrows and Return are keys like all others now, and press nothing.
    protected override void OnEnable()
    {
        _openedAt = Time.frameCount;
        SetNavigation(false);
    }

    protected override void OnDisable() => SetNavigation(true);

    private static void SetNavigation(bool works)
    {
        if (EventSystem.current is { } events)
        {
            events.sendNavigationEvents = works;
        }
    }
}
