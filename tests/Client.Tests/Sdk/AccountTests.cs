/*
 * Tests the traffic between the scripts and the platform SDK in both directions. Response texts go
 * in through TarskSDKListener or ThirdListener and come out as events or callbacks, while reports
 * from the bridge classes arrive at IPlatformLibrary.Live, where a fake writes them down. Tests
 * that run Lua first create the persistent objects and run some frames, because LuaMgr.ins is used
 * right after. The live library and the SDK events are static, so tests put back what they change.
 */
using Client.App;
using Client.Bridge;
using Client.Script;
using Client.Sdk;

namespace Client.Tests.Sdk;

public sealed class AccountTests : GameTest
{
    /// <summary>
    /// Read when the test object is created, before a test body can replace the library.
    /// </summary>
    private readonly IPlatformLibrary _before = IPlatformLibrary.Live;

    public override void Dispose()
    {
        IPlatformLibrary.Live = _before;
        base.Dispose();
    }

    [Fact]
    public void ScriptsGetAccountButNoToken()
    {
        // The text is the account name and tostring(token), so "nil" shows that the scripts see no
        // token.
        Assert.Equal("guest nil", LogIn());
        // A restart must leave the game able to log in again, with the token still withheld.
        RestartHandler.RestartForHotUpdate();
        Game.RunFrames(10);
        Assert.Equal("guest nil", LogIn());
    }

    /// <summary>
    /// Logout passes on the value of "what" (7), not the code (0). The message runs to the end of
    /// the text, so the "&amp;code=2" inside the share message does not replace the real code -1.
    /// Unknown, unreadable and empty responses raise none of the three events.
    /// </summary>
    [Theory]
    [InlineData("what=8&code=-3&msg=", "init -3")]
    [InlineData("what=7&code=0&msg=", "logout 7")]
    [InlineData("what=82&code=-1&msg={\n&code=2&msg=}", "share -1 {\n&code=2&msg=}")]
    [InlineData("what=2&code=0&msg=", "")]
    [InlineData("what=abc&code=0&msg=x", "")]
    [InlineData("", "")]
    public void ResponsesRaiseMatchingEvent(string text, string expected)
    {
        // All three events write into one list, so the comparison also fails if a wrong one is
        // raised in addition.
        List<string> received = [];
        Action<int> init = code => received.Add("init " + code), logout = kind => received.Add("logout " + kind);
        Action<int, string> share = (code, json) => received.Add($"share {code} {json}");
        TarskSDKEngine.OnInitComplete += init;
        TarskSDKEngine.OnLogoutComplete += logout;
        TarskSDKEngine.OnShareComplete += share;
        TarskSDKEngine.Instance.TarskSDKListener(text);
        // The events are static, so handlers left behind would also run in later tests.
        TarskSDKEngine.OnInitComplete -= init;
        TarskSDKEngine.OnLogoutComplete -= logout;
        TarskSDKEngine.OnShareComplete -= share;
        Assert.Equal(expected, string.Concat(received));
    }

    [Theory]
    [InlineData("'7', 'Game', '1', 'Town', ''")]
    [InlineData("{ '7', 'Game', '1', 'Town', '' }")]
    public void InitAcceptsValuesOrTable(string values)
    {
        IPlatformLibrary.Live = new FakeLibrary();
        RestartHandler.EnsurePersistentObjects();
        Game.RunFrames(2);
        TarskSDKEngine.InitResult(-1);
        LuaMgr.ins!.Eval($"SDKButtJoint.Instance:Init({values})");
        // A missing game info becomes an empty text, so a failed Init shows up as a mismatch and
        // not as an exception.
        Assert.Equal("Game Town", SDKButtJoint.Instance.m_gameInfo is { } game ? game.appName + " " + game.zoneName : "");
    }

    [Fact]
    public void OnlyLevelUpsAreReportedRepeatedly()
    {
        var library = new FakeLibrary();
        IPlatformLibrary.Live = library;
        var sdk = SDKButtJoint.Instance;
        sdk.m_gameInfo = new GameInfo("game", "name", "zone", "town");
        // The instance is shared, and a login remembered from an earlier test could suppress the
        // first report here.
        sdk.ClearCached();
        LuaCodeBridgeExtras.LoginOKKolvex("7", "Me", "1", 99);
        LuaCodeBridgeExtras.LoginOKKolvex("7", "Me", "1", 99);
        LuaCodeBridgeExtras.CreateRoleKolvex("7", "Me", "1", 99);
        LuaCodeBridgeExtras.RoleLevelUpKolvex("7", "Me", 1, 99);
        LuaCodeBridgeExtras.RoleLevelUpKolvex("7", "Me", 5, 99);
        LuaCodeBridgeExtras.RoleLevelUpKolvex("7", "Me", 6, 99);
        LuaCodeBridge.Share(7, "T", "\"", "", "i", 4);
        // The second login and the role creation add no line, while each level-up does. Only level
        // 5 also raises event 2001, and its "beforelevel" is 5 - 1 = 4, not the level 1 that was
        // reported before. Zone and town come from the game info set above. In the shared JSON the
        // quote is escaped and the empty address keeps its key.
        Assert.Equal(
        [
            "nativeLoginOkKolvex 7 Me 1 zone town login_ok_create_roletime=99",
            "nativeRoleLevelUpKolvex 7 Me 1 zone town login_ok_role_uptime=99",
            "nativeRoleLevelUpKolvex 7 Me 5 zone town login_ok_role_uptime=99",
            """nativeOnEvent game 2001 {"beforelevel":"4","afterlevel":"5"} 0 True""",
            "nativeRoleLevelUpKolvex 7 Me 6 zone town login_ok_role_uptime=99",
            """nativeShare 7 {"text":"\"","image":"i","title":"T","targetUrl":""} 4""",
        ], library.Calls);
    }

    /// <summary>
    /// An object in "what" is passed on as text, but its string values lose their quotes, so the
    /// callback gets "ret":ok, which is not strict JSON. A plain string arrives as it is. Another
    /// name, a missing "what", an array or broken JSON must neither call the callback nor throw.
    /// </summary>
    [Theory]
    [InlineData("""{"callbackName":"test","what":{"requestCode":99,"ret":"ok"}}""", """{"requestCode":99,"ret":ok}""")]
    [InlineData("""{"callbackName":"test","what":"granted"}""", "granted")]
    [InlineData("""{"callbackName":"other","what":0}""", null)]
    [InlineData("""{"callbackName":"test"}""", null)]
    [InlineData("[1]", null)]
    [InlineData("{", null)]
    public void DeviceMessagesReachTheirCallback(string message, string? expected)
    {
        string? received = null;
        PT_ThirdNoticer.RegisterMessageCallback("test", text => received = text);
        new GameObject("Router").AddComponent<PT_ThirdNoticer>().ThirdListener(message);
        // Callbacks are registered statically, so they would outlive this test.
        PT_ThirdNoticer.RemoveAllMessageCallback();
        Assert.Equal(expected, received);
    }

    [Fact]
    public void PermissionResultIsReported()
    {
        RestartHandler.EnsurePersistentObjects();
        Game.RunFrames();
        // The handler stores the result in a Lua global, because that can be read from here after
        // the frames have run.
        LuaMgr.ins!.Eval("Events.add('Host', 'SDK_PERMISSION_CALLBACK', function(info) permission = info end)");
        LuaCodeBridgeExtras.RequestPermissionSequence([18]);
        Game.RunFrames(2);
        // The request code is 999 whatever was asked for, here 18.
        Assert.Equal("""{"requestCode":999,"ret":0}""", LuaMgr.ins.luaState!.Get<string>("permission"));
    }

    private string LogIn()
    {
        RestartHandler.EnsurePersistentObjects();
        Game.RunFrames(2);
        // The global is emptied first, so that an answer from an earlier login can't end the wait
        // below. The handler is added before STARTED is fired, or READY could be missed.
        LuaMgr.ins!.Eval("""
            who = ''
            Events.add('Platform', 'READY', function(account) who = account.account .. ' ' .. tostring(account.token) end)
            Events.fire('Game', 'STARTED')
            """);
        RunUntil(static () => LuaMgr.ins!.luaState!.Get<string>("who")!.Length > 0);
        return LuaMgr.ins!.luaState!.Get<string>("who")!;
    }

    private sealed class FakeLibrary : IPlatformLibrary
    {
        public List<string> Calls { get; } = [];

        /// <summary>
        /// Arguments are joined with spaces after the entry point, which gives the lines the tests
        /// compare. A null argument leaves an empty place.
        /// </summary>
        public object? Call(string entryPoint, params object?[] args)
        {
            Calls.Add(entryPoint + " " + string.Join(' ', args));
            return null;
        }
    }
}
