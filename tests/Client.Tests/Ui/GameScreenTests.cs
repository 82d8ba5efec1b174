/*
 * Plays the game's screens by taps, clicks and passing time, and tests keyboard focus, settings,
 * key bindings, loading, languages and the layout of texts. Run executes Lua whose event handlers
 * and globals stay in place for the later steps of a test, and Value reads such a global as text.
 * Other results come from controls found by their path in a panel, or from Settings, Preferences
 * and KeyMap. Changes on a screen generally need some time from Game.Run before they can be
 * checked.
 */
using System.Text.RegularExpressions;
using Client.Core;
using Client.Data;
using Client.Player;
using Client.Presentation;
using Client.Ui;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.Ui;

/// <summary>Uses the game's own screens like a player.</summary>
public sealed class GameScreenTests : ScreenTest
{
    private const string Rows = "Window/List/Viewport/Content/";

    [Fact]
    public void ReturnKeyStartsAGame()
    {
        // These handlers open the next panel and note the chosen match, so the keys can be
        // followed to the end without a match being loaded.
        Run("""
            Events.add('Game', 'GO_TO_HUB', function() Panels.open('UIPanelModes', Layer.Screen) end)
            Events.add('Game', 'START_MATCH', function(mode, level) started = mode .. ' ' .. level end)
            Panels.open('UIPanelStart', Layer.Screen)
            """);
        Game.Run(1);
        Tap(KeyCode.Return);
        Game.Run(1);
        Tap(KeyCode.UpArrow);
        Tap(KeyCode.Return);
        // From a level, Down leads to the Go button, which the next Return presses.
        Tap(KeyCode.DownArrow);
        Tap(KeyCode.Return);
        Game.Run(0.5f);
        // Any of the levels 1 to 8 will do, but the mode has to be 1.
        Assert.Matches("^1 [1-8]$", Value("started"));
        Assert.Empty(Screens.activePanelLst);
        Assert.Empty(Errors);
    }

    [Fact]
    public void KeyboardFocusResetsPerScreen()
    {
        Run("""
            Panels.open('UIPanelStart', Layer.Screen)
            Events.add('Game', 'GO_TO_HUB', function() Panels.open('UIPanelModes', Layer.Screen) end)
            Events.add('Game', 'START_MATCH', function() started = true end)
            """);
        Game.Run(0.5f);
        Click(Find<Button>("UIPanelStart", "Corner/Settings"));
        Game.Run(0.5f);
        Tap(KeyCode.Escape);
        Game.Run(0.3f);
        // Return doesn't press the button that was clicked last, and keys that are held for running don't move the focus on the next screen.
        Tap(KeyCode.Return);
        // A is never released, so it is already held when the panel with the modes opens. The
        // Return after it must start the match at once, which it can do only if the focus is still
        // where the screen put it.
        Game.input.Press(KeyCode.A);
        Game.Run(2);
        Tap(KeyCode.Return);
        Game.Run(0.5f);
        Assert.Equal("true", Value("started"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void TitleFightersRespawn()
    {
        TitleScene.Build();
        Game.Run(5);
        var fighters = Object.FindObjectsOfType<PlayerRootScript>();
        Assert.Equal(5, fighters.Length);
        // Takes one fighter far away from the scene, by its root so that all its bodies move
        // along.
        fighters[0].allRigidbodies[0].gameObject.transform.root.position += new Vector3(0, 0, 40);
        Game.Run(4);
        // Compares references, so the fighter must have been replaced by a new object and not just
        // moved back. The count below shows that the replacement has come.
        Assert.Null(Object.FindObjectsOfType<PlayerRootScript>().FirstOrDefault(fighter => ReferenceEquals(fighter, fighters[0])));
        Assert.Equal(5, Object.FindObjectsOfType<PlayerRootScript>().Length);
        Assert.Empty(Errors);
    }

    [Fact]
    public void SettingsApplyImmediatelyAndAreSaved()
    {
        // The panel's changes are read back from this component, so it is created before the panel
        // opens.
        var settings = new GameObject("Settings").AddComponent<Settings>();
        Run("Events.fire('UI', 'Show', 'UIPanelSettings2', Layer.Menu)");
        Game.Run(0.5f);
        const string Panel = "UIPanelSettings2";
        Find<Slider>(Panel, Rows + "Sounds/Volume").value = 0.25f;
        Assert.Equal((0.25f, 0.25f), (settings.soundEffect, Preferences.GetFloat("soundEffect")));
        Click(Find<Toggle>(Panel, Rows + "Sounds/On"));
        // Switching sounds off silences them but keeps the saved volume of 0.25. The switch has a
        // preference of its own, so the volume isn't lost.
        Assert.Equal((0, 0.25f, 0), (settings.soundEffect, Preferences.GetFloat("soundEffect"), Preferences.GetInt("music_effect_on")));
        Click(Find<Toggle>(Panel, Rows + "Quality/Low"));
        Assert.Equal(QualityLevel.Low, Settings._QualityLevel);
        // The row at index 2 is that of the jump action, on which KeyCanBeReboundByKeyboard relies
        // too.
        Assert.Equal("Jump", Find<Transform>(Panel, "Window/Keys/List/Viewport/Content/Rows").GetChild(2).Find("ActionName")!.GetComponent<Text>()!.text);
        Tap(KeyCode.Escape);
        Game.Run(0.3f);
        Assert.Empty(Screens.activePanelLst);
        Assert.Empty(Errors);
    }

    [Fact]
    public void KeyCanBeReboundByKeyboard()
    {
        const string Panel = "UIPanelSettings2";
        Run($"Panels.open('{Panel}', Layer.Menu)");
        Game.Run(1);
        var key = Find<Transform>(Panel, "Window/Keys/List/Viewport/Content/Rows").GetChild(2).Find("Keys")!.GetChild(0).gameObject;
        EventSystem.current!.SetSelectedGameObject(key);
        // X is an ordinary key, but the right arrow would normally move the focus. While a key is
        // awaited it must be bound instead, and the focus must stay on the same button in both
        // rounds.
        foreach (var pressed in (KeyCode[])[KeyCode.X, KeyCode.RightArrow])
        {
            Tap(KeyCode.Return);
            Game.input.Press(pressed);
            Game.Run(0.5f);
            Game.input.Release(pressed);
            Game.RunFrames();
            Assert.Equal((pressed, key), (KeyMap.All[(int)PlayerAction.Jump].Keys[0], EventSystem.current.currentSelectedGameObject));
        }
        // The key map is static, so the new binding would otherwise carry over to other tests.
        KeyMap.Reset();
    }

    [Fact]
    public void HeartsAreOrderedBySeat()
    {
        // The seats arrive out of order, and each player is named after the seat, so the names
        // below reveal the order of the rows.
        Run("""
            Panels.open('UIPanelHearts', Layer.Menu)
            for _, seat in ipairs { 3, 1, 4, 2 } do
              Events.fire('uib', 'WildMelleMode_RefreshData', ('{"uuid":"%d","seat":%d,"role_name":"%d","heart":5}'):format(seat, seat, seat))
            end
            """);
        var players = Find<Transform>("UIPanelHearts", "Players");
        Assert.Equal(["1", "2", "3", "4"],
            Enumerable.Range(0, players.childCount).Select(i => players.GetChild(i).Find("Player/Name")!.GetComponent<Text>()!.text));
        Assert.Empty(Errors);
    }

    [Fact]
    public void LoadingScreenShowsWhileStepsRun()
    {
        // With true as the last argument, a step is repeated until it returns false. Step two
        // returns true when left falls from 2 to 1 and false when it falls to 0, so it takes two
        // frames.
        Run("""
            left = 2
            Loading.add_step('one', function() end)
            Loading.add_step('two', function() left = left - 1 return left > 0 end, true)
            Loading.add_step('three', function() end)
            Loading.add_step('four', function() end)
            """);
        var panel = Screens.activePanelLst[0];
        var curtain = panel.transform.Find("Curtain")!.gameObject;
        var lines = new List<string>();
        // Adding steps alone doesn't show the curtain yet; that happens in the first frame.
        Assert.False(curtain.activeSelf);
        for (var i = 0; i < 8; i++)
        {
            Game.RunFrames();
            lines.Add(curtain.activeSelf ? Text("UIPanelLoading", "Curtain/Info") : "-");
        }
        // The percentage is the share of steps already finished: during the third of four, two are
        // done, which makes 50%.
        Assert.Equal(["one… 0%", "two… 25%", "two… 25%", "three… 50%", "four… 75%", "-", "-", "-"], lines);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LoadingTipsRepeatUntilRead()
    {
        const float ShownSeconds = 0.8f;
        var seconds = new Dictionary<string, float>();
        var last = "";
        for (var i = 0; i < 12; i++)
        {
            // The condition is false from the start, so each round is a short loading screen of
            // its own.
            Run("Loading.show_while(function() return false end)");
            Game.Run(ShownSeconds);
            var tip = Text("UIPanelLoading", "Curtain/Tip");
            // A tip may change only after it has been shown, over all rounds together, for longer
            // than its reading time. The first round has no earlier tip to look up.
            Assert.True(tip == last || last == "" || seconds[last] > ReadingTime.Of(last));
            // The index is evaluated first, so last already holds the new tip when the sum is
            // stored.
            seconds[last = tip] = seconds.GetValueOrDefault(tip) + ShownSeconds;
        }
        // If the tip never changed in these 9.6 seconds, the check in the loop would prove
        // nothing.
        Assert.NotEqual(1, seconds.Count);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Chinese", "[A-Za-z]{2}")]
    [InlineData("English", @"\p{IsCJKUnifiedIdeographs}")]
    public void ScreensUseChosenLanguage(string language, string foreign)
    {
        // Texts that are already on the screen change, too.
        Run($"""
            -- With these, there are more settings.
            EngineApi.Preferences.SetInt('ShowTouchControls', 1)
            local other = '{language}' == 'Chinese' and 'English' or 'Chinese'
            Languages.choose(other)
            Panels.open('UIPanelStart', Layer.Screen)
            Panels.open('UIPanelHome', Layer.Screen)
            Panels.open('UIPanelBattleLobbyJoinOrCreateRoom', Layer.Screen)
            Panels.open('UIPanelSettings2', Layer.Menu, true, true, false, '17')
            """);
        Game.Run(0.5f);
        // The panels so far were opened in the other language and have to switch. Those opened
        // below start in the chosen one.
        Find<Toggle>("UIPanelSettings2", Rows + "Language/" + language).isOn = true;
        Run("""
            Panels.open('UIPanelModes', Layer.Screen)
            Panels.open('UIPanelGalleryMenu', Layer.Hud, true)
            for _, mode in ipairs(Modes) do
              CS.UIResourcesLoader.ins:LoadLuaComponent('UIModeCard', true, CS.UIMgr.ins.activePanelLst[0].transform, false):Show(mode, nil, print)
            end
            Dialogs.confirm_quit()
            Events.fire('UI', 'ShowDialogOKCancleDefaultSort', '提示', 'Leave the match?')
            Events.fire('ui', 'pop_msg', '尚未开放此功能')
            """);
        Game.Run(0.5f);
        // Inactive texts are included, as they may be shown later.
        var texts = Object.FindObjectsOfType<Text>(true).Select(static text => text.text);
        string[] sameInAll = ["English", "中文", "Space", "Shift", Application.version];
        // For Chinese, the pattern needs two Latin letters in a row, so single letters such as
        // those of keys pass. For English, one Chinese character is enough to fail.
        Assert.DoesNotContain(texts, text => !sameInAll.Contains(text) && Regex.IsMatch(text, foreign));
        Assert.Empty(Errors);
        Assert.Equal(language, Preferences.GetString("language"));
    }

    [Fact]
    public void BotsHaveChineseNames()
    {
        Run("Languages.choose('Chinese')");
        var names = ConfigLoader.ins!.GetConfig<ConfigBotNames>()!.names;
        Assert.All(names, static name => Assert.Matches(@"^\p{IsCJKUnifiedIdeographs}+$", Language.Translate(name)));
        // Assert.All also passes on an empty list, so this is needed to show that names were
        // checked.
        Assert.NotEmpty(names);
    }

    /// <summary>Without isolation, a right-to-left name would change the order of the text around it.</summary>
    [Fact]
    public void RightToLeftNamesAreIsolated()
    {
        Run("said = Translate('{0} ✊ {1}', 'אבא', 'Tom')");
        // The Hebrew name is enclosed in U+2068 and U+2069, which isolate its direction, while
        // "Tom" stays as it is. Lua and C# must give the same result.
        Assert.Equal("\u2068אבא\u2069 ✊ Tom", Value("said"));
        Assert.Equal(Value("said"), Language.Translate("{0} ✊ {1}", "אבא", "Tom"));
    }

    [Theory]
    [InlineData("English", "Rooms.invite_to_match({ uuid = 2, name = 'Sneaky Hippo' }, 1, 0)")]
    [InlineData("Chinese", "Rooms.accept_invitation({ from = 2, name = 'Sneaky Hippo' })")]
    [InlineData("English", "MatchRequest.send('', {}, '', print) Events.fire('lobby', 'waits', { wish = wish, names = { 'Sneaky Hippo', 'Brave Otter' } })")]
    public void NamesOfAwaitedPlayersDontWrap(string language, string request)
    {
        // In a string with two dollar signs only double braces insert a value, so Lua's tables can
        // keep their single ones. The replaced Rpc.request answers at once and keeps the wish,
        // which the third case needs for its event.
        Run($$"""
            Languages.choose('{{language}}')
            Online.me = { uuid = 1 }
            function Rpc.request(_, body, done)
              wish = body.wish
              done({})
            end
            {{request}}
            """);
        Game.Run(0.5f);
        var text = Find<Text>("UIPanelMatching", "Bar/Text");
        // A line that starts with the second word of a name means that the name was split.
        Assert.DoesNotContain(text.cachedTextGenerator.lines, line => Regex.IsMatch(text.text[line.startCharIdx..], "^(Hippo|Otter)"));
        // Shows that the name is there at all, without which the check above would pass for
        // nothing. \s also matches a no-break space.
        Assert.Matches(@"Sneaky\sHippo", text.text);
    }

    [Theory]
    [InlineData("Chinese")]
    [InlineData("English")]
    public void TextsFitTheirControls(string language)
    {
        Run($"Languages.choose('{language}')");
        List<string> tooLong = [];
        // Some panels log errors when they are opened alone, without the data that they show.
        foreach (var screen in Directory.EnumerateDirectories(Path.Combine(ContentFiles.FindBasePath(), "UI/Panel")).Select(Path.GetFileName).Order())
        {
            // As the panels are opened alone, pcall keeps an error in one from ending the loop.
            Run($"pcall(Panels.open, '{screen}', Layer.Menu)");
            Game.Run(0.5f);
            tooLong.AddRange(Object.FindObjectsOfType<Text>().Where(IsTooLong).Select(text => $"{screen}: {text.text}"));
            Screens.DestroyPanel(screen!);
            Game.Run(0.3f);
        }
        Assert.Empty(tooLong);
    }

    /// <summary>
    /// Texts with best fit shrink by themselves, and single characters are exempt. The preferred
    /// height includes wrapped lines, so a line too many shows up here. A tenth is tolerated: in a
    /// control 40 high, a text may need up to 44.
    /// </summary>
    private static bool IsTooLong(Text text) => !text.resizeTextForBestFit && text.text.Length > 1 && text.preferredHeight > text.rectTransform.rect.height * 1.1f;
}
