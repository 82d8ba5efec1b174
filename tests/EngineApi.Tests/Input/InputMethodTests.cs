using Raylib_cs;

namespace EngineApi.Tests.InputTests;

public sealed class InputMethodTests
{
    // Scancodes of keys, except for Control, which is a bit of the modifiers.
    private const int EnterKey = 36, Left = 113, Letter = 38, OtherLetter = 40, Shift = 50, Control = 4;

    private readonly FakeInputMethod _fakeInputMethod = new();

    [Theory]
    [InlineData(0, "Enter down, Enter up")]
    [InlineData(1, "LeftShift down, Enter down, LeftShift up, Enter up")]
    public void UnusedKeyReachesGameWhenSentBack(int modifiers, string expectedKeys)
    {
        Assert.False(Press(EnterKey, 100, modifiers));
        // The first key press was part of a word, and stays with the input method.
        Assert.False(Press(EnterKey, 105, modifiers));
        Assert.Equal("", _fakeInputMethod.ReceivedKeys);
        SendBack(EnterKey, 105, modifiers);
        Assert.Equal(expectedKeys, _fakeInputMethod.ReceivedKeys);
    }

    /// <summary>Several events can have the same time: keyboards send keys together, and some even a release and a new press of the same key.</summary>
    [Fact]
    public void KeysOutsideTextFieldsSkipInputMethod()
    {
        Press(Letter, 100);
        _fakeInputMethod.currentFieldId = 0;
        _fakeInputMethod.CancelAbandonedComposition();
        _fakeInputMethod.offeredKeys.Clear();
        Assert.True(Press(OtherLetter, 200));
        Assert.True(Press(Left, 200));
        _fakeInputMethod.HandleKey(new(false, Left, 201, 0));
        Assert.True(Press(Left, 201));
        Assert.Empty(_fakeInputMethod.offeredKeys);
        SendBack(Letter, 100);
        Assert.Single(_fakeInputMethod.offeredKeys);
    }

    /// <summary>The composition is also canceled if another key follows at once. Keys that the input method returns late don't reach the next field.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void LeavingFieldCancelsComposition(int nextField)
    {
        Press(Letter, 100);
        _fakeInputMethod.CancelAbandonedComposition();
        Assert.Single(_fakeInputMethod.offeredKeys);
        _fakeInputMethod.currentFieldId = nextField;
        Press(OtherLetter, 110);
        SendBack(OtherLetter, 110);
        _fakeInputMethod.CancelAbandonedComposition();
        Press(EnterKey, 120);
        _fakeInputMethod.currentFieldId = 3;
        _fakeInputMethod.CancelAbandonedComposition();
        _fakeInputMethod.CancelAbandonedComposition();
        var simulated = _fakeInputMethod.offeredKeys.FindAll(static change => change.Scancode == FakeInputMethod.Escape);
        Assert.Equal(nextField == 0 ? 4 : 8, simulated.Count);
        Assert.All(simulated, change => Assert.Equal(InputMethod.Owner.None, SendBack(change.Scancode, change.Time)));
        SendBack(EnterKey, 120);
        Assert.Equal("", _fakeInputMethod.ReceivedKeys);
    }

    /// <summary>The input method hadn't sent the key back yet when the player left the text field.</summary>
    [Theory]
    [InlineData(0, Left, "Left down")]
    [InlineData(0, 0, "")]
    [InlineData(2, Left, "")]
    public void HeldKeyReachesGameAfterTyping(int nextField, int held, string expectedKeys)
    {
        Press(Left, 100);
        (_fakeInputMethod.currentFieldId, _fakeInputMethod.isHeld) = (nextField, held == Left);
        SendBack(Left, 100);
        Assert.Equal(expectedKeys, _fakeInputMethod.ReceivedKeys);
    }

    /// <summary>Out of order, Ctrl+A would come before the arrow, and the arrow would get the Shift.</summary>
    [Fact]
    public void EditingKeysKeepTheirOrder()
    {
        Assert.False(Press(Left, 100));
        Assert.False(Press(Shift, 105));
        Assert.False(Press(Letter, 110, Control));
        Assert.True(Press(Letter, 120));
        SendBack(Left, 100);
        SendBack(Shift, 105);
        SendBack(Letter, 110, Control);
        Assert.Equal("Left down, Left up, LeftShift down, LeftShift up, LeftControl down, A down, LeftControl up, A up", _fakeInputMethod.ReceivedKeys);
    }

    /// <summary>The system's clock has overflowed and starts again.</summary>
    [Fact]
    public void NewKeysAreRecognizedAfterClockOverflow()
    {
        Press(EnterKey, uint.MaxValue - 5);
        _fakeInputMethod.currentFieldId = 0;
        Assert.True(Press(EnterKey, 10));
    }

    /// <summary>Simulates the window library's handling of a key press. True if the game gets it at once.</summary>
    private bool Press(int scancode, uint time, int modifiers = 0)
    {
        _fakeInputMethod.HandleKey(new(true, scancode, time, modifiers));
        return _fakeInputMethod.TryPassKey(scancode switch
        {
            EnterKey => KeyboardKey.Enter,
            Left => KeyboardKey.Left,
            Shift => KeyboardKey.LeftShift,
            _ => KeyboardKey.A,
        });
    }

    private InputMethod.Owner SendBack(int scancode, uint time, int modifiers = 0)
    {
        _fakeInputMethod.consumesKeys = false;
        var owner = _fakeInputMethod.HandleKey(new(true, scancode, time, modifiers));
        _fakeInputMethod.consumesKeys = true;
        return owner;
    }

    private sealed class FakeInputMethod : InputMethod
    {
        public const int Escape = 9;

        private readonly List<string> _receivedKeys = [];

        public List<KeyChange> offeredKeys { get; } = [];

        public int currentFieldId { get; set; } = 1;

        public bool consumesKeys { get; set; } = true;

        public bool isHeld { get; set; }

        public string ReceivedKeys => string.Join(", ", _receivedKeys);

        protected override int focusedFieldId => currentFieldId;

        protected override int escapeScancode => Escape;

        protected override bool FilterKey(KeyChange change)
        {
            offeredKeys.Add(change);
            return consumesKeys;
        }

        protected override void SendKeyToGame(KeyboardKey key, bool isDown) => _receivedKeys.Add($"{key} {(isDown ? "down" : "up")}");

        protected override bool IsDown(KeyboardKey key) => isHeld;
    }
}
