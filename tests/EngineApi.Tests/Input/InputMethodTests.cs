/*
 * Tests typing through an input method that answers later than the keys are pressed. Press pushes
 * events into SDL's queue, WindowInput reads them and offers the keys to the fake input method,
 * and the answers that come back reach the field in the host's frames. While isBusy is set, the
 * fake withholds its answers, which lets a test press more keys before the first one takes effect.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi.Tests;

/// <summary>Input methods keep each key at first, and answer when the player has already pressed others.</summary>
public sealed unsafe class InputMethodTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly FakeInputMethod _inputMethod = new();
    private readonly DesktopWindow _window;
    private readonly WindowInput _input;
    private readonly InputField _field;
    private string? _sentText;
    private uint _time = 100;

    public InputMethodTests()
    {
        _window = new(new()) { inputMethod = _inputMethod };
        _input = new(_window, _host.input);
        new GameObject("Events").AddComponent<EventSystem>();
        _field = new GameObject("Field").AddComponent<InputField>();
        _field.onEndEdit!.AddListener(text => _sentText = text);
        _field.ActivateInputField();
        // Lets the field become active before a test presses its first key.
        RunFrames();
    }

    public void Dispose()
    {
        _window.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void ReturnSendsTextWithItsLastWord()
    {
        // Set before the press, so that Return is taken but stays unanswered, and nothing may be
        // sent yet.
        _inputMethod.isBusy = true;
        Press(KeyCode.Return);
        RunFrames();
        Assert.Null(_sentText);
        _inputMethod.isBusy = false;
        RunFrames();
        Assert.Equal("é", _sentText);
    }

    [Fact]
    public void PlayerWalksOnByKeyThatWasPressedWithReturn()
    {
        Press(KeyCode.Return);
        Press(KeyCode.D);
        RunFrames();
        // The fake answers Return with the word first and the key second, so the word is in the
        // field when Return sends it.
        Assert.Equal("é", _sentText);
        // D lies in the range that the fake doesn't send back, and it was pressed while the field
        // was still active. It must count as held all the same.
        Assert.True(Input.GetKey(KeyCode.D));
    }

    [Fact]
    public void RepeatsOfReleasedKeyDeleteNothing()
    {
        _field.text = "abc";
        _field.MoveTextEnd(false);
        for (var i = 0; i < 5; i++)
        {
            // The first press counts and the four repeats are marked as such. They are all queued
            // before anything is read, so one letter goes and "ab" remains.
            Press(KeyCode.Backspace, isRepeated: i > 0);
        }
        RunFrames();
        Assert.Equal("ab", _field.text);
    }

    [Fact]
    public void ShiftThatIsPressedLaterDoesNotExtendSelection()
    {
        _field.text = "abc";
        _field.MoveTextEnd(false);
        _inputMethod.isBusy = true;
        Press(KeyCode.Home);
        Press(KeyCode.LeftShift);
        RunFrames();
        _inputMethod.isBusy = false;
        RunFrames();
        // Shift came after Home, so caret and anchor both move to the start. If it counted for
        // Home, the anchor would stay at 3.
        Assert.Equal((0, 0), (_field.caretPosition, _field.selectionAnchorPosition));
    }

    private void Press(KeyCode key, bool isRepeated = false)
    {
        // A press is two events: the system's own, which carries the key for the input method, and
        // then SDL's for the same key. The time grows with each press.
        var press = new X11InputMethod.Message { Event = new() { Type = 2, Code = (int)key, Time = ++_time } };
        Sdl.SDL_PushEvent(new() { Type = SdlEvent.Kind.System, System = &press });
        Sdl.SDL_PushEvent(new() { Type = SdlEvent.Kind.KeyDown, Scancode = WindowKeys.FindScancode(key), IsRepeated = (byte)(isRepeated ? 1 : 0) });
    }

    /// <summary>
    /// Reads before each frame, so that what has arrived counts in that frame. Several rounds leave
    /// time for answers that lead to further frames.
    /// </summary>
    private void RunFrames()
    {
        for (var i = 0; i < 10; i++)
        {
            _input.Read();
            _host.RunFrames();
        }
    }

    /// <summary>Completes a word when Return is pressed, and sends back that key and others that don't type.</summary>
    private sealed class FakeInputMethod : X11InputMethod
    {
        private readonly Queue<(KeyEvent Key, string Text)> _answers = [];

        public bool isBusy { get; set; }

        /// <summary>
        /// Takes each key that is offered. Return queues two answers, the word without a key and
        /// then Return without text. Keys from Space to Delete, among them the letters, get no
        /// answer, and others such as Home come back as they were.
        /// </summary>
        public override bool TryOffer(KeyEvent key)
        {
            if (key.Code == (int)KeyCode.Return)
            {
                _answers.Enqueue((default, "é"));
            }
            if ((KeyCode)key.Code is < KeyCode.Space or > KeyCode.Delete)
            {
                _answers.Enqueue((key, ""));
            }
            return true;
        }

        /// <summary>
        /// Null means that there is no answer now. A busy input method doesn't touch the queue, so
        /// its answers come later in the same order.
        /// </summary>
        public override (KeyEvent Key, string Text)? TryRead() => !isBusy && _answers.TryDequeue(out var answer) ? answer : null;
    }
}
