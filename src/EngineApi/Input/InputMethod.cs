using Raylib_cs;

namespace EngineApi;

/// <summary>
/// While the player types, passes keys to the desktop's input method first, which composes text from them, as for Chinese. The window library reports such
/// keys to the game, too: Return would send a text without its last word. This class holds back the commands that the input method uses.
/// </summary>
internal abstract class InputMethod
{
    /// <summary>The number of presses that cancel a composition. In Japanese, Escape first returns to the candidate list, then to the letters.</summary>
    private const int EscapePressCount = 4;

    /// <summary>The bit of the Ctrl key in <see cref="KeyChange.Modifiers"/>.</summary>
    private const int ControlBit = 4;

    private static readonly (int Bit, KeyboardKey Key)[] s_modifiers = [(1, KeyboardKey.LeftShift), (ControlBit, KeyboardKey.LeftControl)];

    private readonly KeyHistory[] _keyHistories = new KeyHistory[256];

    /// <summary>The times of simulated Escape presses, see <see cref="CancelAbandonedComposition"/>.</summary>
    private readonly HashSet<uint> _simulatedEscapes = [];

    private KeyChange _lastChange;
    private bool _isConsumed;

    /// <summary>The last key press that the input method has consumed; null if there can't be an unfinished word.</summary>
    private KeyChange? _lastConsumedChange;

    private int _compositionFieldId;

    /// <summary>Who handles a key event.</summary>
    public enum Owner
    {
        Game,
        InputMethod,
        None,
    }

    /// <summary>The text field that is being typed into; 0 for none.</summary>
    protected virtual int focusedFieldId => UI.InputField.focused?.GetInstanceID() ?? 0;

    /// <summary>The system's code of the Escape key.</summary>
    protected abstract int escapeScancode { get; }

    /// <summary>Offers an event to the input method. True if it consumes the event; it sends those that it has no use for back later.</summary>
    protected abstract bool FilterKey(KeyChange change);

    protected abstract void SendKeyToGame(KeyboardKey key, bool isDown);

    protected abstract bool IsDown(KeyboardKey key);

    /// <summary>
    /// Call this once a frame. If the player leaves a text field amid a word, the composition is canceled: otherwise the next field would begin with the
    /// rest of the word.
    /// </summary>
    public void CancelAbandonedComposition()
    {
        if (_lastConsumedChange is not { } press || _compositionFieldId == focusedFieldId)
        {
            return;
        }
        _lastConsumedChange = null;
        for (var i = 1u; i <= EscapePressCount; i++)
        {
            var escapePress = new KeyChange(IsPress: true, escapeScancode, press.Time + i, Modifiers: 0);
            _keyHistories[escapeScancode].PressTime = escapePress.Time;
            _simulatedEscapes.Add(escapePress.Time);
            FilterKey(escapePress);
        }
    }

    /// <summary>Handles an event of a key, new or sent back by the input method, and returns who gets it.</summary>
    public Owner HandleKey(KeyChange change)
    {
        ref var history = ref _keyHistories[change.Scancode];
        ref var last = ref change.IsPress ? ref history.PressTime : ref history.ReleaseTime;
        // Events that are sent back have their old time, and composed text has none.
        var isNew = change.Time != 0 && IsNewer(change.Time, last);
        if (isNew)
        {
            CancelAbandonedComposition();
            last = change.Time;
        }
        // Without a text field the input method gets no keys: those pressed in a fight would open the candidate list. But events that it has sent back
        // must always pass through it again, or it lets the next key through instead.
        (_lastChange, _isConsumed) = (change, (!isNew || focusedFieldId != 0) && FilterKey(change));
        if (!change.IsPress)
        {
            return _isConsumed ? Owner.InputMethod : Owner.Game;
        }
        if (_isConsumed)
        {
            (_lastConsumedChange, _compositionFieldId) = (change, focusedFieldId);
            return Owner.InputMethod;
        }
        if (change.Scancode == escapeScancode && _simulatedEscapes.Remove(change.Time))
        {
            return Owner.None;
        }
        if (!isNew && !IsNewer(change.Time, history.ConsumedPressTime))
        {
            if (history.ConsumedFieldId == focusedFieldId)
            {
                PressKey(history.Key, change.Modifiers);
            }
            else if (focusedFieldId == 0 && change.Time == history.PressTime && IsDown(history.Key))
            {
                // A player who leaves a text field and walks on at once is still holding the key.
                SendKeyToGame(history.Key, true);
            }
        }
        return Owner.Game;
    }

    /// <summary>
    /// Called when the window library reports a new press, right after <see cref="HandleKey"/>. True if the game may get it at once; otherwise it is remembered
    /// until the input method sends it back.
    /// </summary>
    public bool TryPassKey(KeyboardKey key)
    {
        // Character keys may always pass, since they only type. Commands have to stay in order: a later Shift would turn Home into Shift+Home.
        var isCommand = key >= KeyboardKey.Escape || (_lastChange.Modifiers & ControlBit) != 0;
        if (!_isConsumed || !isCommand)
        {
            return true;
        }
        ref var history = ref _keyHistories[_lastChange.Scancode];
        (history.Key, history.ConsumedPressTime, history.ConsumedFieldId) = (key, _lastChange.Time, focusedFieldId);
        return false;
    }

    /// <summary>Presses a key with its modifiers: Shift+Left stays Shift+Left, even if both are released by now.</summary>
    private void PressKey(KeyboardKey key, int modifiers)
    {
        KeyboardKey[] all = [.. s_modifiers.Where(modifier => (modifiers & modifier.Bit) != 0).Select(static modifier => modifier.Key), key];
        foreach (var pressedKey in all)
        {
            SendKeyToGame(pressedKey, true);
        }
        foreach (var pressedKey in all)
        {
            if (!IsDown(pressedKey))
            {
                SendKeyToGame(pressedKey, false);
            }
        }
    }

    private static bool IsNewer(uint time, uint other) => other == 0 || (int)(time - other) > 0;

    /// <param name="Scancode">The system's code of the key; 0 for composed text.</param>
    /// <param name="Time">In milliseconds of the system's clock, which restarts after seven weeks.</param>
    internal readonly record struct KeyChange(bool IsPress, int Scancode, uint Time, int Modifiers);

    /// <summary>The times of the last events of a key; 0 for never.</summary>
    private struct KeyHistory
    {
        public KeyboardKey Key;
        public uint PressTime;
        public uint ReleaseTime;

        /// <summary>The time of a press that the game hasn't got yet. It is only meant for the text field that had the focus then.</summary>
        public uint ConsumedPressTime;
        public int ConsumedFieldId;
    }
}
