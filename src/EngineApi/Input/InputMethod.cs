using Raylib_cs;

namespace EngineApi;

/// <summary>
/// Whoever writes Chinese presses keys that an input method makes words of. The window library tells of those keys, too: Return would send a text
/// without its last word. Here the game hears of a key only once the method has no use for it.
/// </summary>
internal abstract class InputMethod
{
    /// <summary>From a Japanese word Escape leads back step by step: to the choice, to the letters, to nothing.</summary>
    private const int StepsBack = 4;

    private const int Control = 4;

    private static readonly (int Bit, KeyboardKey Key)[] s_modifiers = [(1, KeyboardKey.LeftShift), (Control, KeyboardKey.LeftControl)];

    private readonly Story[] _stories = new Story[256];

    /// <summary>The times of Escapes that nobody has pressed, see <see cref="Follow"/>.</summary>
    private readonly HashSet<uint> _madeUp = [];

    private KeyChange _offered;
    private bool _isTaken;

    /// <summary>A press of the present text that the method has taken: a word may be open since then.</summary>
    private KeyChange? _begun;

    private int _begunIn;

    public enum Owner
    {
        Game,
        Method,
        Nobody,
    }

    /// <summary>The text that somebody writes; 0 for none.</summary>
    protected virtual int text => UI.InputField.focused?.GetInstanceID() ?? 0;

    /// <summary>The system's number of that key.</summary>
    protected abstract int escape { get; }

    /// <summary>Whether the method takes it. What it has no use for, it gives back later.</summary>
    protected abstract bool Ask(KeyChange change);

    protected abstract void Tell(KeyboardKey key, bool isDown);

    protected abstract bool IsDown(KeyboardKey key);

    /// <summary>Call it in each frame. Whoever leaves a text amid a word leaves the method's list open, and the next text would begin with the rest.</summary>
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

    /// <summary>Something has happened to a key, or comes from the method: whose it is now.</summary>
    public Owner Offer(KeyChange change)
    {
        ref var story = ref _stories[change.Number];
        ref var last = ref change.IsPress ? ref story.Pressed : ref story.Released;
        // What comes back has its old time, and the method's words have none.
        var isNew = change.Time != 0 && IsLater(change.Time, last);
        if (isNew)
        {
            Follow();
            last = change.Time;
        }
        // The keys of a fight would open its list of words. But what comes from it must pass it even there, or it lets the next key through instead.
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
                // Whoever leaves a text and walks on at once holds it for the fight.
                Tell(story.Key, true);
            }
        }
        return Owner.Game;
    }

    /// <summary>The library tells of a new press just after it was offered. True when the game may hear of it at once.</summary>
    public bool LetsThrough(KeyboardKey key)
    {
        // Others only give characters. These have to keep their order: Shift would turn Home before it into Shift+Home.
        var doesMore = key >= KeyboardKey.Escape || (_offered.Modifiers & Control) != 0;
        if (!_isTaken || !doesMore)
        {
            return true;
        }
        ref var story = ref _stories[_offered.Number];
        (story.Key, story.Taken, story.TakenFrom) = (key, _offered.Time, text);
        return false;
    }

    /// <summary>Shift+Left stays Shift+Left, though both may be up by now.</summary>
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

    /// <param name="Number">The system's for the key; 0 for words of the method.</param>
    /// <param name="Time">In milliseconds of the system's clock, which begins anew after seven weeks.</param>
    internal readonly record struct KeyChange(bool IsPress, int Number, uint Time, int Modifiers);

    /// <summary>When something has happened to a key; 0 for never.</summary>
    private struct Story
    {
        public KeyboardKey Key;
        public uint Pressed;
        public uint Released;

        /// <summary>A press that the game hasn't heard of. It means nothing outside its text.</summary>
        public uint Taken;
        public int TakenFrom;
    }
}
