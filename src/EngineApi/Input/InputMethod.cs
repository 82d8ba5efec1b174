using Raylib_cs;

namespace EngineApi;

/// <summary>
/// Passes keys to the desktop's input method first, which composes text from them, as for Chinese. The window library reports such keys to the game, too:
/// Return would send a text without its last word. Here the game only gets the keys that the method has no use for.
/// </summary>
internal abstract class InputMethod
{
    /// <summary>Escape undoes a Japanese composition step by step: back to the candidate list, to the letters, to nothing.</summary>
    private const int StepsBack = 4;

    private const int Control = 4;

    private static readonly (int Bit, KeyboardKey Key)[] s_modifiers = [(1, KeyboardKey.LeftShift), (Control, KeyboardKey.LeftControl)];

    private readonly Story[] _stories = new Story[256];

    /// <summary>The times of simulated Escape presses, see <see cref="Follow"/>.</summary>
    private readonly HashSet<uint> _madeUp = [];

    private KeyChange _offered;
    private bool _isTaken;

    /// <summary>A key press in the present text field that the method has taken: a word may be unfinished since then.</summary>
    private KeyChange? _begun;

    private int _begunIn;

    public enum Owner
    {
        Game,
        Method,
        Nobody,
    }

    /// <summary>The text field that is being typed into; 0 for none.</summary>
    protected virtual int text => UI.InputField.focused?.GetInstanceID() ?? 0;

    /// <summary>The system's number of the Escape key.</summary>
    protected abstract int escape { get; }

    /// <summary>Whether the method takes the event. What it has no use for, it sends back later.</summary>
    protected abstract bool Ask(KeyChange change);

    protected abstract void Tell(KeyboardKey key, bool isDown);

    protected abstract bool IsDown(KeyboardKey key);

    /// <summary>
    /// Call it once a frame. If the player leaves a text field amid a word, it cancels the composition: otherwise the next field would begin with the rest.
    /// </summary>
    public void Follow()
    {
        if (_begun is not { } press || _begunIn == text)
        {
            return;
        }
        _begun = null;
        for (var i = 1u; i <= StepsBack; i++)
        {
            var escaped = new KeyChange(true, escape, press.Time + i, 0);
            _stories[escape].Pressed = escaped.Time;
            _madeUp.Add(escaped.Time);
            Ask(escaped);
        }
    }

    /// <summary>Handles an event of a key, new or sent back by the method, and returns who gets it.</summary>
    public Owner Offer(KeyChange change)
    {
        ref var story = ref _stories[change.Number];
        ref var last = ref change.IsPress ? ref story.Pressed : ref story.Released;
        // Events that are sent back have their old time, and composed text has none.
        var isNew = change.Time != 0 && IsLater(change.Time, last);
        if (isNew)
        {
            Follow();
            last = change.Time;
        }
        // Without a text field keys aren't offered: those of a fight would open the candidate list. But the method must always get back its own events, or it
        // lets the next key through instead.
        (_offered, _isTaken) = (change, (!isNew || text != 0) && Ask(change));
        if (!change.IsPress)
        {
            return _isTaken ? Owner.Method : Owner.Game;
        }
        if (_isTaken)
        {
            (_begun, _begunIn) = (change, text);
            return Owner.Method;
        }
        if (change.Number == escape && _madeUp.Remove(change.Time))
        {
            return Owner.Nobody;
        }
        if (!isNew && !IsLater(change.Time, story.Taken))
        {
            if (story.TakenFrom == text)
            {
                Press(story.Key, change.Modifiers);
            }
            else if (text == 0 && change.Time == story.Pressed && IsDown(story.Key))
            {
                // A player who leaves a text field and walks on at once is still holding the key.
                Tell(story.Key, true);
            }
        }
        return Owner.Game;
    }

    /// <summary>The library reports a new press just after it was offered. True if the game may get it at once.</summary>
    public bool LetsThrough(KeyboardKey key)
    {
        // Other keys only type characters. Those have to stay in order: Shift would turn Home before it into Shift+Home.
        var doesMore = key >= KeyboardKey.Escape || (_offered.Modifiers & Control) != 0;
        if (!_isTaken || !doesMore)
        {
            return true;
        }
        ref var story = ref _stories[_offered.Number];
        (story.Key, story.Taken, story.TakenFrom) = (key, _offered.Time, text);
        return false;
    }

    /// <summary>Presses a key with its modifiers: Shift+Left stays Shift+Left, even if both are released by now.</summary>
    private void Press(KeyboardKey key, int modifiers)
    {
        KeyboardKey[] all = [.. s_modifiers.Where(one => (modifiers & one.Bit) != 0).Select(static one => one.Key), key];
        foreach (var pressed in all)
        {
            Tell(pressed, true);
        }
        foreach (var pressed in all)
        {
            if (!IsDown(pressed))
            {
                Tell(pressed, false);
            }
        }
    }

    private static bool IsLater(uint time, uint than) => than == 0 || (int)(time - than) > 0;

    /// <param name="Number">The system's number of the key; 0 for composed text.</param>
    /// <param name="Time">In milliseconds of the system's clock, which restarts after seven weeks.</param>
    internal readonly record struct KeyChange(bool IsPress, int Number, uint Time, int Modifiers);

    /// <summary>The times of the last events of a key; 0 for never.</summary>
    private struct Story
    {
        public KeyboardKey Key;
        public uint Pressed;
        public uint Released;

        /// <summary>A press that the game hasn't got yet. It is only meant for its text field.</summary>
        public uint Taken;
        public int TakenFrom;
    }
}
