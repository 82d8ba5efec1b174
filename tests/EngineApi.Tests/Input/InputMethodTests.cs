using Raylib_cs;

namespace EngineApi.Tests.InputTests;

public sealed class InputMethodTests
{
    private const int Return = 36, Left = 113, Letter = 38, OtherLetter = 40, Shift = 50, Control = 4;

    private readonly Method _method = new();

    [Theory]
    [InlineData(0, "Enter down, Enter up")]
    [InlineData(1, "LeftShift down, Enter down, LeftShift up, Enter up")]
    public void AKeyIsHeardOnceItComesBack(int modifiers, string heard)
    {
        Assert.False(Press(Return, 100, modifiers));
        // The first key press was part of a word, and stays with the input method.
        Assert.False(Press(Return, 105, modifiers));
        Assert.Equal("", _method.Heard);
        ComeBack(Return, 105, modifiers);
        Assert.Equal(heard, _method.Heard);
    }

    /// <summary>Keyboards send several keys at once, and some send a release and a new press of the same key together.</summary>
    [Fact]
    public void NoKeyOfAFightOpensAList()
    {
        Press(Letter, 100);
        _method.writtenText = 0;
        _method.CancelAbandonedComposition();
        _method.asked.Clear();
        Assert.True(Press(OtherLetter, 200));
        Assert.True(Press(Left, 200));
        _method.HandleKey(new(false, Left, 201, 0));
        Assert.True(Press(Left, 201));
        Assert.Empty(_method.asked);
        ComeBack(Letter, 100);
        Assert.Single(_method.asked);
    }

    /// <summary>Even if another key follows at once, or the input method hangs and returns all keys much later.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void AWordThatIsLeftIsGivenUp(int nextText)
    {
        Press(Letter, 100);
        _method.CancelAbandonedComposition();
        Assert.Single(_method.asked);
        _method.writtenText = nextText;
        Press(OtherLetter, 110);
        ComeBack(OtherLetter, 110);
        _method.CancelAbandonedComposition();
        Press(Return, 120);
        _method.writtenText = 3;
        _method.CancelAbandonedComposition();
        _method.CancelAbandonedComposition();
        var madeUp = _method.asked.FindAll(static change => change.Number == Method.Escape);
        Assert.Equal(nextText == 0 ? 4 : 8, madeUp.Count);
        Assert.All(madeUp, change => Assert.Equal(InputMethod.Owner.None, ComeBack(change.Number, change.Time)));
        ComeBack(Return, 120);
        Assert.Equal("", _method.Heard);
    }

    /// <summary>The method still had the key when its text closed.</summary>
    [Theory]
    [InlineData(0, Left, "Left down")]
    [InlineData(0, 0, "")]
    [InlineData(2, Left, "")]
    public void AKeyThatIsHeldWhenNobodyTypesAnyMoreIsTheGames(int nextText, int held, string heard)
    {
        Press(Left, 100);
        (_method.writtenText, _method.isHeld) = (nextText, held == Left);
        ComeBack(Left, 100);
        Assert.Equal(heard, _method.Heard);
    }

    /// <summary>Otherwise Ctrl+V would come before the arrow, which would also get the Shift.</summary>
    [Fact]
    public void KeysThatChangeATextKeepTheirOrder()
    {
        Assert.False(Press(Left, 100));
        Assert.False(Press(Shift, 105));
        Assert.False(Press(Letter, 110, Control));
        Assert.True(Press(Letter, 120));
        ComeBack(Left, 100);
        ComeBack(Shift, 105);
        ComeBack(Letter, 110, Control);
        Assert.Equal("Left down, Left up, LeftShift down, LeftShift up, LeftControl down, A down, LeftControl up, A up", _method.Heard);
    }

    /// <summary>The system's clock has overflowed and starts again.</summary>
    [Fact]
    public void AGameThatRunsForMonthsStillTellsNewKeysFromOldOnes()
    {
        Press(Return, uint.MaxValue - 5);
        _method.writtenText = 0;
        Assert.True(Press(Return, 10));
    }

    /// <summary>Does what the window library does with a key press. True if the game gets it at once.</summary>
    private bool Press(int number, uint time, int modifiers = 0)
    {
        _method.HandleKey(new(true, number, time, modifiers));
        return _method.ShouldPassKey(number switch
        {
            Return => KeyboardKey.Enter,
            Left => KeyboardKey.Left,
            Shift => KeyboardKey.LeftShift,
            _ => KeyboardKey.A,
        });
    }

    private InputMethod.Owner ComeBack(int number, uint time, int modifiers = 0)
    {
        _method.takes = false;
        var owner = _method.HandleKey(new(true, number, time, modifiers));
        _method.takes = true;
        return owner;
    }

    private sealed class Method : InputMethod
    {
        public const int Escape = 9;

        private readonly List<string> _heard = [];

        public List<KeyChange> asked { get; } = [];

        public int writtenText { get; set; } = 1;

        public bool takes { get; set; } = true;

        public bool isHeld { get; set; }

        public string Heard => string.Join(", ", _heard);

        protected override int focusedFieldId => writtenText;

        protected override int escapeScancode => Escape;

        protected override bool FilterKey(KeyChange change)
        {
            asked.Add(change);
            return takes;
        }

        protected override void SendKey(KeyboardKey key, bool isDown) => _heard.Add($"{key} {(isDown ? "down" : "up")}");

        protected override bool IsDown(KeyboardKey key) => isHeld;
    }
}
