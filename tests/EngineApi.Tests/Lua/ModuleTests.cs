/*
 * Checks the modules that scripts load with require, the coroutine functions and the loading of
 * scripts through ScriptReader. Most checks are Lua asserts: a false one raises an error, Run
 * throws it as a LuaException and the test fails. Time passes only when a test calls Run or
 * RunFrames on the host, so the coroutine test advances it in steps and reads the global steps in
 * between. That test is one long sequence in which later parts rely on the values left by earlier
 * ones.
 */
using EngineApi.Lua;

namespace EngineApi.Tests.Lua;

public sealed class ModuleTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly LuaState _lua = new(new LuaTypes(LuaDialect.Game).Add<Subject>("Subject"));

    public void Dispose()
    {
        _lua.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// The lpeg pattern matches 'ab' twice in 'ababx', and match returns the position after the
    /// four characters, 5. Broken JSON gives nil from cjson.safe instead of an error.
    /// </summary>
    [Fact]
    public void JsonLpegAndSocketModulesAreAvailable() => _lua.Run("""
        assert(require('cjson').decode('{"a":[1,2]}').a[2] == 2)
        assert(require('cjson.safe').decode('{') == nil)
        assert(require('lpeg').match(require('lpeg').P('ab') ^ 1, 'ababx') == 5)
        local tcp = assert(require('socket.core').tcp())
        assert(tcp:close())
        assert(require('mime.core').b64('abc') == 'YWJj')
        """);

    /// <summary>
    /// Port 0 lets the system choose a free port, which getsockname returns as its second result;
    /// the extra parentheses cut off any further ones. With a timeout of 0, receive gives up at
    /// once, so select has to wait for the data before the last receive.
    /// </summary>
    [Fact]
    public void SocketsHaveDefaultTimeout() => _lua.Run("""
        local socket = require 'socket.core'
        local listener = assert(socket.tcp())
        assert(listener:bind('127.0.0.1', 0) and listener:listen())
        local client = assert(socket.connect('127.0.0.1', (select(2, listener:getsockname()))))
        local server = assert(listener:accept())

        -- Native sockets return -1 if they would wait forever.
        for _, opened in ipairs { listener, client, server, assert(socket.udp()) } do
          assert(opened:gettimeout() > 0 and opened:gettimeout() < 5)
        end

        client:settimeout(0)
        assert(select(2, client:receive()) == 'timeout')
        assert(server:send('hi\n') and #socket.select({ client }) == 1 and client:receive() == 'hi')
        """);

    [Fact]
    public void JsonKeepsInt64Precision()
    {
        // This number is above 2^53, where doubles can't hold each integer: as a double it would
        // become 1234567890123456768. The script compares the decoded value with this global to
        // detect such rounding. The same digits inside a JSON text must stay text, and
        // 4503599627370497, which is 2^52 + 1, must be written without an exponent.
        _lua.SetGlobal("id", 1234567890123456789);
        _lua.Run("""
            for _, json in ipairs { require 'cjson', require 'cjson.safe' } do
              local text = [[{"list":[1234567890123456789,18446744073709551615,-1234567890123456.5,0.12345678901234567],"text":"a\"1234567890123456789"}]]
              local read = json.decode(text)
              assert(read.list[1] == id and tostring(read.list[2]) == '18446744073709551615' and read.list[4] < 1)
              assert(read.list[3] == -1234567890123456.5 and read.text == 'a"1234567890123456789')
              assert(json.encode { read.list[1], { me = id } } == '[1234567890123456789,{"me":1234567890123456789}]')
              assert(json.decode(json.encode { [id] = 1 })['1234567890123456789'] == 1)
            end
            assert(require 'cjson'.encode { 4503599627370497, -123456789012345, 1e300, 0.5 } == '[4503599627370497,-123456789012345,1e+300,0.5]')
            local json = require 'cjson.safe'
            assert(json.decode('[1234567890123456789') == nil and select(2, json.decode('[1234567890123456789')))
            assert(json.encode(print) == nil and not pcall(require 'cjson'.encode, print))
            """);
    }

    /// <summary>
    /// The fields take 1 + 2 + 4 + 4 + 8 bytes, then 3 for 'hi' with its closing zero, 3 for c3,
    /// which cuts 'abcd' to 'abc', and 1 for x: 26 in all, so at is 27. The size of s depends on
    /// its text, so struct.size gets the format without it and 3 is added. The order of bytes
    /// changes at &gt; in the middle of the format.
    /// </summary>
    [Fact]
    public void BytesArePackedAndUnpacked() => _lua.Run("""
        local struct = require 'struct'
        local text = struct.pack('<bHi>I4dsc3x', -2, 65535, 7, 8, 0.5, 'hi', 'abcd')
        assert(#text == struct.size('bHiI4dc3x') + 3)
        local b, h, i, big, d, s, c, at = struct.unpack('<bHi>I4dsc3x', text)
        assert(b == -2 and h == 65535 and i == 7 and big == 8 and d == 0.5 and s == 'hi' and c == 'abc' and at == #text + 1)
        assert(tostring(struct.unpack('<l', struct.pack('<l', '1234567890123456789'))) == '1234567890123456789')
        assert(not pcall(struct.unpack, 'i', 'ab'))
        """);

    [Fact]
    public void ProtobufUsesMessageDescriptors()
    {
        // Must come before the script, which uses this message type to encode a description of its
        // own types. pb.load then makes game.Item and game.Bag known from those bytes. The owner
        // is passed as text because a Lua number would round it, and an absent count reads as 0.
        // Cutting the bytes to five must fail, as owner alone takes ten: one for its tag and nine
        // for its value.
        LuaProtobuf.Add(Google.Protobuf.Reflection.FileDescriptorSet.Descriptor.File);
        _lua.Run("""
            local pb = require 'pb'
            -- Labels: 1 optional, 3 repeated. Types: 3 int64, 9 text, 11 message, 17 sint32
            pb.load(pb.encode('google.protobuf.FileDescriptorSet', { file = { { name = 'game.proto', package = 'game', syntax = 'proto3', message_type = {
              { name = 'Item', field = { { name = 'title', number = 1, label = 1, type = 9 }, { name = 'count', number = 2, label = 1, type = 3 } } },
              { name = 'Bag', field = {
                { name = 'owner', number = 1, label = 1, type = 3 },
                { name = 'items', number = 2, label = 3, type = 11, type_name = '.game.Item' },
                { name = 'marks', number = 3, label = 3, type = 17 },
              } },
            } } } }))
            local bytes = pb.encode('game.Bag', { owner = '1234567890123456789', items = { { title = 'hat' }, { count = 2 } }, marks = { -1, 300 } })
            local bag = pb.decode('game.Bag', bytes)
            assert(tostring(bag.owner) == '1234567890123456789' and #bag.items == 2 and bag.items[1].title == 'hat' and bag.items[1].count == 0)
            assert(bag.items[2].count == 2 and bag.marks[1] == -1 and bag.marks[2] == 300)
            assert(not pcall(pb.decode, 'game.Bag', bytes:sub(1, 5)))
            assert(not pcall(pb.encode, 'game.Bag', { items = 3 }))
            """);
    }

    [Fact]
    public void CoroutinesWaitAndCanBeStopped()
    {
        // Adds the coroutine functions used below and ties them to a component, whose updates come
        // from the host.
        LuaCoroutines.AddTo(_lua, new GameObject("scripts").AddComponent<ScriptBehaviour>());
        _lua.Run("""
            steps = 0
            StartCoroutine(function(from)
              steps = from
              WaitForSeconds(0.5)
              steps = 2
              Yield()
              steps = 3
              WaitForFixedUpdate()
              WaitForEndOfFrame()
              steps = 4
              error('late')
            end, 1)
            local other = StartCoroutine(function() WaitForSeconds(0.1) steps = -1 end)
            StopCoroutine(other)
            """, "waits.lua");
        // StartCoroutine runs the function up to its first wait before it returns, and hands over
        // the extra argument 1 as from.
        Assert.Equal(1, _lua.Get<int>("steps"));
        _host.Run(0.45f);
        // At 0.45 seconds the wait of 0.5 isn't over. The other coroutine would have set -1 after
        // 0.1 if StopCoroutine hadn't ended it.
        Assert.Equal(1, _lua.Get<int>("steps"));
        var errors = Debug.errorCount;
        _host.Run(0.2f);
        // At 0.65 seconds the remaining waits have passed too. The error at the end has no caller
        // to reach, so it is counted in the log instead of being thrown from the host's Run.
        Assert.Equal((4, errors + 1), (_lua.Get<int>("steps"), Debug.errorCount));
        // Outside a coroutine there is nothing to suspend, so waiting is an error.
        Assert.Throws<LuaException>(() => _lua.Run("WaitForSeconds(1)"));
        // An enumerator without elements must end the wait rather than leave the script suspended.
        _lua.SetGlobal("over_at_once", Array.Empty<int>().GetEnumerator());
        _lua.Run("StartCoroutine(function() Yield(over_at_once) steps = 5 end)");
        _host.RunFrames();
        Assert.Equal(5, _lua.Get<int>("steps"));
        var frames = 0;
        // Select is lazy, so frames changes only when the enumerator is advanced, and shows how
        // often that happened.
        _lua.SetGlobal("frames", Enumerable.Range(1, 100).Select(frame => (object)(frames = frame)).GetEnumerator());
        _lua.Run("StopCoroutine(StartCoroutine(function() Yield(frames) end))");
        _host.RunFrames(3);
        // Starting advances the enumerator once. After the stop, three more frames must leave it
        // alone.
        Assert.Equal(1, frames);
        // A callback can't yield: its wait fails, and mustn't resume the coroutine around it.
        _lua.Run("""
            StartCoroutine(function()
              local some = Subject.New()
              assert(not pcall(some.Call, some, function() WaitForSeconds(0.1) end, 1))
              WaitForSeconds(0.5)
              steps = 6
            end)
            """);
        // If the failed wait of 0.1 seconds had still been scheduled, it would have resumed the
        // coroutine early and steps could already be 6.
        _host.Run(0.45f);
        Assert.Equal(5, _lua.Get<int>("steps"));
        _host.Run(0.1f);
        Assert.Equal(6, _lua.Get<int>("steps"));
    }

    [Fact]
    public void RequireLoadsScriptsOnceAndReportsErrors()
    {
        var read = new List<string>();
        // The reader gets the module name with dots turned into slashes, while the script itself
        // receives the dotted name as its argument. Returning null reports that there is no such
        // script.
        _lua.ScriptReader = path =>
        {
            read.Add(path);
            return path switch
            {
                "ui/menu" => "local name = ... loads = (loads or 0) + 1 return { name = name }"u8.ToArray(),
                "loop" => "require 'loop'"u8.ToArray(),
                "bad" => "local = 1"u8.ToArray(),
                _ => null,
            };
        };
        _lua.Run("assert(require('ui.menu') == require('ui.menu') and require('ui.menu').name == 'ui.menu' and loads == 1)");
        // Three calls of require led to a single read, so the loaded module is kept.
        Assert.Equal(["ui/menu"], read);
        // The script requires itself while it is still loading, which must be detected instead of
        // recursing.
        Assert.Contains("loop or previous error", Assert.Throws<LuaException>(() => _lua.Run("require 'loop'")).Message);
        Assert.StartsWith("bad.lua:1: ", Assert.Throws<LuaException>(() => _lua.Run("require 'bad'")).Message);
        Assert.StartsWith("cannot open none: No such file", Assert.Throws<LuaException>(() => _lua.Run("require 'none'")).Message);
    }
}
