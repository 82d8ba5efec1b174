/*
 * Tests the way from SDL's events to Input with a real window. Push puts events into SDL's queue,
 * and one RunFrame of the window host reads them all and runs a game frame. The RunFrame of this
 * class runs the engine alone, so the tests can watch the events already read being spread over
 * further frames without new ones from the system. Tests of text first activate an input field and
 * run a frame.
 */
using System.Text;
using EngineApi.UI;

namespace EngineApi.Tests;

/// <summary>What the game gets when many events of the system come within one long frame.</summary>
public sealed unsafe class WindowInputTests : IDisposable
{
    private readonly WindowHost _host = new(new WindowOptions { width = 640, height = 360, verticalSync = false });

    public WindowInputTests()
    {
        // However busy the computer is, each frame of the window is one of the game.
        Time.captureFramerate = 60;
        // Reads what has happened since the window opened.
        _host.RunFrame();
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ClicksAllCountAndKeepTheirPosition()
    {
        for (var i = 0; i < 2; i++)
        {
            Push(new() { Type = SdlEvent.Kind.ButtonDown, Button = 1, MouseX = 100, MouseY = 60 });
            Push(new() { Type = SdlEvent.Kind.ButtonUp, Button = 1, MouseX = 100, MouseY = 60 });
        }
        Push(new() { Type = SdlEvent.Kind.MouseMotion, MouseX = 600, MouseY = 300 });
        // Reads all five events at once, so the second click and the last move have to wait inside
        // the game's input.
        _host.RunFrame();
        for (var i = 0; i < 2; i++)
        {
            Assert.True(Input.GetMouseButtonDown(0));
            // SDL measures from the top and the game from the bottom: 360 - 60 is 300, and the
            // later move to 300 becomes 60.
            Assert.Equal(new Vector2(100, 300), Input.mousePosition);
            RunFrame();
            Assert.True(Input.GetMouseButtonUp(0));
            RunFrame();
        }
        // The mouse reaches its last place after both clicks are through.
        Assert.False(Input.GetMouseButtonDown(0));
        Assert.Equal(new Vector2(600, 60), Input.mousePosition);
    }

    [Fact]
    public void AllSevenMouseButtonsCount()
    {
        for (byte button = 1; button <= 7; button++)
        {
            Push(new() { Type = SdlEvent.Kind.ButtonDown, Button = button });
        }
        _host.RunFrame();
        // Relies on the seven key codes from Mouse0 on being consecutive. Different buttons go
        // down in the same frame and don't wait for each other.
        Assert.All(Enumerable.Range((int)KeyCode.Mouse0, 7), static key => Assert.True(Input.GetKeyDown((KeyCode)key)));
    }

    [Fact]
    public void RestingMouseStaysInItsPlaceWhileTheWindowGrows()
    {
        Screen.SetResolution(640, 500, false);
        // The system resizes the window in its own time, so up to 100 frames are given to it.
        for (var i = 0; i < 100 && Screen.height != 500; i++)
        {
            _host.RunFrame();
        }
        Sdl.SDL_GetMouseState(out var x, out var y);
        // The mouse rests at the same distance from the top, so its height above the lower edge
        // has to be worked out with the new 500.
        Assert.Equal(new Vector2(x, 500 - y), Input.mousePosition);
    }

    [Fact]
    public void WordIsTypedAtOnceAndInOrder()
    {
        var field = new GameObject("Field").AddComponent<InputField>();
        field.ActivateInputField();
        _host.RunFrame();
        // The doubled letter presses the same key twice within a frame. The text must come
        // complete in that frame, even where presses of one key would be spread over several.
        foreach (var letter in "xaax")
        {
            // Works because the key codes of letters equal their lowercase characters.
            var scancode = WindowKeys.FindScancode((KeyCode)letter);
            Push(new() { Type = SdlEvent.Kind.KeyDown, Scancode = scancode });
            PushText(letter.ToString());
            Push(new() { Type = SdlEvent.Kind.KeyUp, Scancode = scancode });
        }
        _host.RunFrame();
        Assert.Equal("xaax", Input.inputString);
    }

    [Fact]
    public void CtrlTypesNothingOnRussianKeyboards()
    {
        new GameObject("Field").AddComponent<InputField>().ActivateInputField();
        _host.RunFrame();
        // The text that follows belongs to a key pressed with Control, so it is a shortcut and
        // must not be typed.
        Push(new() { Type = SdlEvent.Kind.KeyDown, Scancode = WindowKeys.FindScancode(KeyCode.A), HeldModifiers = SdlEvent.Modifiers.Control });
        PushText("ф");
        _host.RunFrame();
        Assert.Equal("", Input.inputString);
    }

    [Fact]
    public void InputMethodThatCtrlHasTurnedOnTypes()
    {
        new GameObject("Field").AddComponent<InputField>().ActivateInputField();
        _host.RunFrame();
        var control = WindowKeys.FindScancode(KeyCode.LeftControl);
        Push(new() { Type = SdlEvent.Kind.KeyDown, Scancode = control, HeldModifiers = SdlEvent.Modifiers.Control });
        // Control is up again before the text comes, so the text is no shortcut and has to get
        // through.
        Push(new() { Type = SdlEvent.Kind.KeyUp, Scancode = control });
        _host.RunFrame();
        PushText("你");
        _host.RunFrame();
        Assert.Equal("你", Input.inputString);
    }

    /// <summary>Without reading the window's events.</summary>
    private void RunFrame() => _host.engine.RunFrame(HeadlessHost.FrameLength);

    private static void Push(SdlEvent next) => Sdl.SDL_PushEvent(next);

    private static void PushText(string text)
    {
        SdlEvent typed = new() { Type = SdlEvent.Kind.TextInput };
        // The text is written into the event's own buffer of 32 bytes. The rest stays zero and
        // ends the text, so at most 31 bytes may be used; GetBytes throws if the text doesn't fit.
        Encoding.UTF8.GetBytes(text, new Span<byte>(typed.Text, 32));
        Push(typed);
    }
}
