/*
 * Tests dialogs and toasts: which key or click gives which answer, when input is ignored, which
 * panel gets the keys, how questions wrap, and in what order messages appear. Dialogs opened from
 * C# add to _answers through RecordAnswer, whereas those opened from Lua set a global that Value
 * reads as text, "nil" as long as there is no answer. The seconds given to Game.Run decide at what
 * point of a delay, an animation or a toast's display a test acts or looks.
 */
using Client.Core;
using EngineApi.UI;

namespace Client.Tests.Ui;

public sealed class DialogTests : ScreenTest
{
    private const string Dialog = "UIPanelDialog";

    private readonly List<string> _answers = [];

    [Theory]
    [InlineData(KeyCode.Return, "yes")]
    [InlineData(KeyCode.Escape, "cancel")]
    public void KeysChooseDialogButtons(KeyCode key, string answer)
    {
        UICommonDialog.ins!.ShowYesNo("Sure?", RecordAnswer("yes"), RecordAnswer("no"), "Go", "Stay", RecordAnswer("cancel"), "提示");
        Game.Run(1);
        // The title was given in Chinese and arrives as "Note", so dialogs translate it.
        Assert.Equal(("Note", "Sure?", "Go", "Stay"),
            (Text(Dialog, "Window/Title"), Text(Dialog, "Window/Detail"), Text(Dialog, "Window/Buttons/Yes/Label"), Text(Dialog, "Window/Buttons/No/Label")));
        Tap(key);
        // A second tap while the dialog closes must not give a second answer.
        Tap(key);
        Game.Run(0.5f);
        Assert.Equal([answer], _answers);
        Assert.Empty(Screens.activePanelLst);
    }

    [Fact]
    public void ReturnDoesntConfirmDestructiveDialog()
    {
        UICommonDialog.ConfirmIrreversible("Sure?", RecordAnswer("gone"), "Delete", "Keep", "提示");
        Game.Run(1);
        Tap(KeyCode.Return);
        Game.Run(0.5f);
        Run("Dialogs.open { title = 'Leaving?', yes = 'Quit', no = 'Stay', is_destructive = true, on_yes = function() is_gone = true end }");
        Game.Run(1);
        Tap(KeyCode.Return);
        Game.Run(0.5f);
        // Return has closed both the C# dialog and the Lua one, as no panel is left, but neither
        // confirmation was called.
        Assert.Equal((0, "nil"), (_answers.Count, Value("is_gone")));
        Assert.Empty(Screens.activePanelLst);
    }

    /// <summary>Players who are fighting with the mouse, or are just leaving a menu, would otherwise answer a friend's invitation without reading it.</summary>
    [Fact]
    public void UnexpectedDialogIgnoresEarlyInput()
    {
        // Panels.mark_next_unprompted marks the next panel as one that the player hasn't asked for. The delay also applies to the second dialog.
        for (var i = 0; i < 2; i++)
        {
            // The answer is cleared because the first round leaves "yes" behind, which would make
            // the check for "nil" fail in the second.
            Run("answer = nil Panels.mark_next_unprompted() Panels.open('UIPanelDialog', Layer.Dialog, { yes = 'Yes', on_yes = function() answer = 'yes' end })");
            Game.Run(0.4f);
            // At 0.4 seconds both click and Escape must be ignored, and at 0.9 the click must
            // count, so the delay has to end between the two.
            Click(Find<Button>(Dialog, "Window/Buttons/Yes"));
            Tap(KeyCode.Escape);
            Assert.Equal("nil", Value("answer"));
            Game.Run(0.5f);
            Click(Find<Button>(Dialog, "Window/Buttons/Yes"));
            Assert.Equal("yes", Value("answer"));
        }
    }

    [Fact]
    public void InputDelayRestartsAfterLoadingScreen()
    {
        Run("""
            Panels.mark_next_unprompted()
            Panels.open('UIPanelDialog', Layer.Dialog, { on_yes = function() answer = 'yes' end })
            is_loading = true
            Loading.add_step('', function() return is_loading end, true)
            """);
        // Two seconds are longer than the delay, yet the click 0.4 seconds after loading is still
        // ignored. The delay thus counts from the end of the loading screen and not from the
        // opening of the dialog.
        Game.Run(2);
        Run("is_loading = false");
        Game.Run(0.4f);
        Click(Find<Button>(Dialog, "Window/Buttons/Yes"));
        Assert.Equal("nil", Value("answer"));
        Game.Run(0.5f);
        Click(Find<Button>(Dialog, "Window/Buttons/Yes"));
        Assert.Equal("yes", Value("answer"));
    }

    /// <summary>A friend's invitation may arrive while the player uses the panel of a plug-in.</summary>
    [Fact]
    public void KeysDontReachDialogBehindPluginPanel()
    {
        var plugInPanels = Template.Load("UI/plugins.template").Instantiate();
        plugInPanels.transform.Find("Shade")!.gameObject.SetActive(true);
        plugInPanels.GetComponent<PopUp>()!.enabled = true;
        plugInPanels.GetComponent<PopUp>()!.onCloseRequested = () =>
        {
            Object.Destroy(plugInPanels);
            return true;
        };
        Run("Panels.mark_next_unprompted() Panels.open('UIPanelDialog', Layer.Top, { on_yes = function() answer = 'yes' end, on_dismiss = function() answer = 'no' end })");
        // This outlasts the delay for unprompted dialogs, so if the keys don't reach the dialog,
        // it is due to the plug-in panel.
        Game.Run(2);
        Tap(KeyCode.Return);
        Tap(KeyCode.Escape);
        // Return has done nothing and Escape has closed the plug-in panel. The variable itself is
        // never cleared: a destroyed object compares equal to null.
        Assert.Equal((true, "nil"), (plugInPanels == null, Value("answer")));
        Game.Run(1);
        Tap(KeyCode.Return);
        Assert.Equal("yes", Value("answer"));
    }

    /// <summary>A dialog may be open behind the video that the player watches.</summary>
    [Fact]
    public void KeysOverVideoReachOnlyVideo()
    {
        Run("Panels.open('UIPanelDialog', Layer.Dialog, { on_yes = function() answer = 'yes' end, on_dismiss = function() answer = 'no' end })");
        Game.Run(2);
        var video = Template.Load("UI/video.template").Instantiate();
        Game.Run(2);
        Tap(KeyCode.Return);
        Tap(KeyCode.Space);
        // Return and Space leave the video open, and only the Escape below closes it. The dialog
        // behind gets none of the three keys.
        Assert.Equal((false, "nil"), (video == null, Value("answer")));
        Tap(KeyCode.Escape);
        Assert.Equal((true, "nil"), (video == null, Value("answer")));
    }

    [Theory]
    [InlineData("Everybody will find it in the gallery. You can go on building and update it later.", 3)]
    [InlineData("It will be in your maps as it was when you made the backup.", 2)]
    [InlineData("Sure?", 1)]
    public void DialogLinesHaveSimilarLengths(string question, int lines)
    {
        UICommonDialog.ins!.ShowYesNo(question, null, null, "Yes", "No", null, "提示");
        Game.RunFrames(2);
        var text = Find<Text>(Dialog, "Window/Detail");
        // The length of the question is appended as the end of the last line, so there is one more
        // entry than there are lines.
        var starts = text.cachedTextGenerator.lines.Select(static line => line.startCharIdx).Append(question.Length).ToArray();
        Assert.Equal(lines, starts.Length - 1);
        // Each line needs at least 60% of an even share: with 90 characters on three lines, that
        // is 18.
        Assert.All(starts.Zip(starts[1..]), line => Assert.InRange(line.Second - line.First, question.Length * 0.6f / lines, question.Length));
    }

    [Fact]
    public void ClicksReachTopmostDialog()
    {
        UICommonDialog.ins!.ShowOKCancle("first", RecordAnswer("ok"), RecordAnswer("cancel"), "1");
        UIShowOK.Show("2", "second", null);
        Game.Run(0.5f);
        // Both dialogs use the same panel name, and a lookup finds the one on top. That is the
        // second, whose No button is hidden, until the click on Yes closes it and the first can be
        // reached.
        Assert.Equal("second", Text(Dialog, "Window/Detail"));
        Assert.False(Find<Button>(Dialog, "Window/Buttons/No").gameObject.activeSelf);
        Click(Find<Button>(Dialog, "Window/Buttons/Yes"));
        Game.Run(0.5f);
        Click(Find<Button>(Dialog, "Window/Buttons/No"));
        // The click on the upper dialog must not have reached the Yes button of the lower one,
        // which would have added "ok".
        Assert.Equal(["cancel"], _answers);
        Assert.Empty(Errors);
    }

    [Fact]
    public void ToastsAreQueuedWithoutDuplicates()
    {
        // The second "two" comes while the first still waits, and is dropped.
        foreach (var message in (string[])["one", "two", "three", "two"])
        {
            UIPopMsg.Show(message);
        }
        var seen = new List<string>();
        for (var i = 0; i < 100; i++)
        {
            Game.Run(0.1f);
            var pill = Screens.activePanelLst[0].transform.Find("Pill")!;
            // Looks ten times a second and notes a text only when it differs from the last one
            // noted. A "two" shown again after "three" would therefore appear in the list.
            if (pill.gameObject.activeSelf && Text("UIPanelToast", "Pill/Text") is var text && seen.LastOrDefault() != text)
            {
                seen.Add(text);
            }
        }
        Assert.Equal(["one", "two", "three"], seen);
        Assert.False(Screens.activePanelLst[0].transform.Find("Pill")!.gameObject.activeSelf);
    }

    /// <summary>Banners, the large messages in a match, fire end_hints.</summary>
    [Theory]
    [InlineData("UI", "SceneLeft")]
    [InlineData("ui", "end_hints")]
    public void SceneChangesAndBannersClearOnlyHints(string group, string name)
    {
        UIPopMsg.ShowHint("Mind the edge!");
        UIPopMsg.Show("Saved");
        UIPopMsg.ShowHint("The finish is on the right");
        Game.Run(0.5f);
        Assert.Equal("Mind the edge!", Text("UIPanelToast", "Pill/Text"));
        Base.Events.ins.FireLua(group, name);
        // No time has passed since the event, so the next message takes the place of the hint at
        // once. The waiting hint is gone as well, or it would follow "Saved" and keep the pill
        // visible below.
        Assert.Equal("Saved", Text("UIPanelToast", "Pill/Text"));
        // "Saved" gets its full time from the moment it appears: it is still there after 1.8
        // seconds and gone after 2.3.
        Game.Run(1.8f);
        Assert.True(Screens.activePanelLst[0].transform.Find("Pill")!.gameObject.activeSelf);
        Game.Run(0.5f);
        Assert.False(Screens.activePanelLst[0].transform.Find("Pill")!.gameObject.activeSelf);
    }

    [Fact]
    public void ImmediateHintReplacesEarlierOnes()
    {
        UIPopMsg.ReplaceHints("It is full");
        UIPopMsg.Show("Saved");
        UIPopMsg.ReplaceHints("Something is in the way");
        Game.Run(0.2f);
        // The second call has removed the first hint, but "Saved" was queued earlier and isn't a
        // hint, so it is shown before the new one.
        Assert.Equal("Saved", Text("UIPanelToast", "Pill/Text"));
        Game.Run(2.3f);
        Assert.Equal("Something is in the way", Text("UIPanelToast", "Pill/Text"));
        // Repeating a message that is still shown doesn't make it appear anew.
        var pill = Screens.activePanelLst[0].transform.Find("Pill")!;
        for (var i = 0; i < 10; i++)
        {
            UIPopMsg.ReplaceHints("Something is in the way");
            Assert.True(pill.gameObject.activeSelf);
            Game.Run(0.05f);
        }
        // Another text replaces the shown hint immediately, without a frame in between.
        UIPopMsg.ReplaceHints("Choose something first");
        Assert.Equal("Choose something first", Text("UIPanelToast", "Pill/Text"));
    }

    [Fact]
    public void ToastsAppearBelowMatchTimers()
    {
        UIPopMsg.Show("In town");
        // Lets the first toast run out. The toast panel has been in use by then, so the position
        // must follow the match's Hud even if that appears later.
        Game.Run(3);
        new GameObject("Hud").transform.SetParent(new GameObject("Match").transform);
        UIPopMsg.Show("In a match");
        Game.Run(1);

        var pill = (RectTransform)Screens.activePanelLst[0].transform.Find("Pill")!;
        Assert.Equal(-132, pill.anchoredPosition.y, 0.01f);
    }

    private Client.Core.VoidFuncVoid RecordAnswer(string answer) => () => _answers.Add(answer);
}
