/*
 * Tests the binding that lets Lua scripts use C# types, in two dialects that share most behavior
 * but differ in error texts and some rules. LuaTypes lists what scripts may see, a LuaState runs
 * them, and values pass through globals. Most tests give an expression to Eval, which runs it and
 * returns its results as one text, or expect a LuaException. Tests that need the engine's objects
 * make a HeadlessHost first and a state with further types. Subject, Derived and Unlisted are the
 * C# objects that the scripts work on.
 */
using EngineApi.Lua;

namespace EngineApi.Tests.Lua;

public sealed class BinderTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each case, so globals and changes to the subject don't reach
    /// the next one. Both states are disposed afterwards.
    /// </summary>
    private readonly LuaState _game = CreateState(LuaDialect.Game);
    private readonly LuaState _plugIn = CreateState(LuaDialect.PlugIn);

    public void Dispose()
    {
        _game.Dispose();
        _plugIn.Dispose();
    }

    private static LuaState CreateState(LuaDialect dialect)
    {
        // Scripts see the types listed here by the given names. The open generic List is limited
        // to three members, which then exist for lists of any element type.
        var lua = new LuaState(new LuaTypes(dialect).Add<Subject>("Subject").Add<Derived>("Derived").Add<Vector3>("Vector3").Add<Quaternion>("Quaternion")
            .Add<Color>("Color").Add<Rect>("Rect").Add<DayOfWeek>("DayOfWeek").Add<Action<string>>("TextAction").Add(typeof(List<>), "List", "Add Count getItem"));
        lua.SetGlobal("s", new Subject());
        lua.SetGlobal("d", new Derived());
        // Its type is not in the list. Scripts can hold the object and pass it on, but using its
        // members fails.
        lua.SetGlobal<object>("u", new Unlisted());
        return lua;
    }

    /// <summary>
    /// Returns the values of the expression as text, joined by spaces. The expression is inserted
    /// twice and so evaluated twice, which matters if it has side effects. select counts nil too,
    /// which the length of the table would not do reliably, and tostring makes such gaps "nil" so
    /// that concat accepts them. Without any value, as from s:Nothing(), the result is empty.
    /// </summary>
    private static string Eval(LuaState lua, string expression)
    {
        lua.Run($"local t = {{ {expression} }} for i = 1, select('#', {expression}) do t[i] = tostring(t[i]) end result = table.concat(t, ' ')");
        return lua.Get<string>("result")!;
    }

    /// <summary>
    /// Each expression must give the same text in both dialects. As usual in Lua, a call gives all
    /// its values at the end of a list but one before that: s:Reach(3), s:Reach(nil, nil) yields
    /// true, then true and wall. Overloads are chosen by the arguments, so Pick gives "int" for 1
    /// and "text" for 'x'. In Sum, 3.9 counts as 3, which makes 6.
    /// </summary>
    [Theory]
    [InlineData("s.name, s.speed, s.readOnly", "nobody 2.5 3")]
    [InlineData("Subject.Limit, Subject.shared, Subject.Twice(4)", "7 all 8")]
    [InlineData("s:Pick(1), s:Pick('x'), s:Pick(d), s:Pick(1, 2)", "int text subject two")]
    // Asked is both a static and an instance method.
    [InlineData("Subject.Asked(s), s:Asked(), Vector3.Normalize(Vector3(2, 0, 0)).x", "type object 1")]
    [InlineData("s:Divide(7, 2, nil)", "3 1")]
    [InlineData("s:Reach(3), s:Reach(nil, nil)", "true true wall")]
    [InlineData("s:Double(4)", "8")]
    [InlineData("s:Nothing()", "")]
    [InlineData("s:Join('-', 'a', 'b', 'c')", "a-b-c")]
    [InlineData("s:Greet()", "hi you")]
    [InlineData("s:Greet('me', 2), s:Greet(nil, 2)", "hi me hi me hi you hi you")]
    [InlineData("s:Greet(3)", "3 times")]
    [InlineData("Subject(1e-5).name == tostring(1e-5)", "true")]
    [InlineData("Subject('a').name, Subject('a', 'b').name", "a ab")]
    [InlineData("s:Take({ 1, 2 }), s:Take({ 'a' }), s:Take({ s, d })", "numbers texts subjects")]
    [InlineData("s:Sum({ 1, 2, 3.9 })", "6")]
    [InlineData("s:Call(function(n) return n + 1 end, 41)", "42")]
    [InlineData("s:TypeName(Subject), s:TypeName('Derived')", "Subject Derived")]
    [InlineData("s:Kind(nil), s:Kind(true), s:Kind(1), s:Kind('x'), s:Kind(Vector3(1, 2, 3)), s:Kind({}), s:Kind(print), s:Kind(coroutine.create(print)), s:Kind(u)",
        "nothing Boolean Double String Vector3 LuaTable LuaFunction LuaThread Unlisted")]
    [InlineData("s.place, s.place.x + s.place.z, (s.place + Vector3(1, 0, 0)).x, (2 * s.place).y, (s.place * 2).y", "(1, 2, 3) 4 2 4 4")]
    [InlineData("Vector3.Dot(Vector3(1, 2, 3), Vector3.one), Vector3(3, 4, 0).magnitude, s.place == Vector3(1, 2, 3.000001)", "6 5 true")]
    [InlineData("(Quaternion.identity * Vector3(0, 0, 1)).z", "1")]
    [InlineData("s.area.width, s.area:Contains(Vector3(2, 3, 0)), s.area == Rect(1, 2, 3, 4)", "3 true true")]
    [InlineData("s.tags.Count, s.tags:getItem(1), #s.tags", "2 b 2")]
    [InlineData("DayOfWeek.Tuesday, s.day", "2 0")]
    [InlineData("s == s, s == d, s.friend == nil, d.own, d.name", "true false true 1 nobody")]
    public void ScriptsCanUseEveryKindOfMember(string expression, string expected)
    {
        Assert.Equal(expected, Eval(_game, expression));
        Assert.Equal(expected, Eval(_plugIn, expression));
    }

    /// <summary>
    /// Holds for game scripts. The static method gets its number with the colon as with the dot,
    /// and through an object of the derived class too, so an object before the colon may not be
    /// taken for the first argument.
    /// </summary>
    [Fact]
    public void GameScriptsCallStaticMethodsOnObjects() => Assert.Equal("8 8 8", Eval(_game, "s:Twice(4), s.Twice(4), d:Twice(4)"));

    /// <summary>
    /// Each case has the text expected in the game dialect and then that of the plug-in dialect,
    /// where null means that the plug-in isn't checked. Assignments are statements, so they are
    /// wrapped in a function that is called at once, as Eval needs an expression.
    /// </summary>
    [Theory]
    [InlineData("s:Pick()", "invalid arguments to method: Subject.Pick", "No matched override function Pick to call")]
    [InlineData("s:Pick({}, {}, 3)", "invalid arguments to method: Subject.Pick", "No matched override function Pick to call")]
    [InlineData("s.Pick(u, 1)", "invalid arguments to method: Subject.Pick", "Unable to cast object of type 'Unlisted' to type 'Subject'")]
    [InlineData("s:Nothing(1)", "invalid arguments to method: Subject.Nothing", null)]
    [InlineData("s:Sum()", "invalid arguments to method: Subject.Sum", null)]
    [InlineData("s.Say()", "invalid arguments to method: Subject.Say", "expect self, but get null")]
    [InlineData("s.Double(4)", "invalid arguments to method: Subject.Double", "expect self, but get null")]
    [InlineData("Subject.Twice()", "invalid arguments to method: Subject.Twice", "arg 1 expect number, got no value")]
    [InlineData("Subject.Twice('3')", "arg 1 expect number, got string", "arg 1 expect number, got string")]
    [InlineData("s:Take({ 1, 'a' })", "invalid arguments to method: Subject.Take", "No matched override function Take to call")]
    [InlineData("s:Say({})", "arg 2 expect string, got table", null)]
    [InlineData("s:TypeName('Nope')", "there is no type Nope", "there is no type Nope")]
    [InlineData("Vector3('x', {}, 2)", "script:1: arg 1 expect number, got string", "arg 1 expect number, got string")]
    [InlineData("(function() Vector3.one.y = {} end)()", "y expect number, got table", "y expect number, got table")]
    [InlineData("(function() s.place = { 1, {}, 3 } end)()", "Invalid vector3 argument at 2", "Invalid vector3 argument at 2")]
    [InlineData("Subject.Twice(0 / 0)", "arg 1 expect integer", "arg 1 expect integer")]
    [InlineData("s:Fail()", "broken", "System.InvalidOperationException: broken")]
    [InlineData("s:Call(3, 4)", "expect valid Delegate", "expect valid Delegate")]
    [InlineData("(function() s.heard = { '+=', Misspelt } end)()", "expect valid Delegate", "expect valid Delegate")]
    [InlineData("s:Call(function() error('inner') end, 4)", "inner", "inner")]
    [InlineData("s:Call(function() return 'x' end, 4)", "expect number, got string", "expect number, got string")]
    [InlineData("s:TypeName(u)", "arg 2 expect type, got Unlisted", "arg 2 expect type, got Unlisted")]
    [InlineData("s.missing", "Can not find missing", "Can not find missing")]
    [InlineData("s.Secret", "Can not find Secret", "Can not find Secret")]
    [InlineData("u.Touch", "Can not find Touch", "Can not find Touch")]
    [InlineData("s.GetType", "Can not find GetType", "Can not find GetType")]
    [InlineData("s.writeOnly", "property writeOnly is write only", "property writeOnly is write only")]
    [InlineData("(function() s.readOnly = 1 end)()", "property readOnly is read only", "property readOnly is read only")]
    [InlineData("(function() s.nothing = 1 end)()", "can not find nothing", "can not find nothing")]
    [InlineData("(function() s.place = 3 end)()", "Invalid vector3 argument at 2", "Invalid vector3 argument at 2")]
    [InlineData("(function() s.friend = u end)()", "arg 2 is not type of Subject", "arg 2 is not type of Subject")]
    [InlineData("s + s", "No add operator", "No add operator")]
    [InlineData("Vector3.one + 1", "Invalid vector3 argument at 2", "Invalid vector3 argument at 2")]
    [InlineData("Quaternion.Inverse(Color.red)", "Invalid quaternion argument at 1", "Invalid quaternion argument at 1")]
    [InlineData("Rect(1, 2, 3)", "invalid arguments to ctor method: Rect.New", "New object failed.")]
    public void InvalidCallsGiveClearErrors(string expression, string inGame, string? inPlugIn)
    {
        // Part of the message is enough, since a message may also name the place in the script.
        Assert.Contains(inGame, Assert.Throws<LuaException>(() => Eval(_game, expression)).Message);
        if (inPlugIn is not null)
        {
            Assert.Contains(inPlugIn, Assert.Throws<LuaException>(() => Eval(_plugIn, expression)).Message);
        }
    }

    [Fact]
    public void ValueTypesChangeInPlaceOnlyOnSuccess()
    {
        foreach (var lua in new[] { _game, _plugIn })
        {
            // Index 3 lies beyond the three components, so setItem fails. pcall turns this into
            // false, and the vector must still be 1, 9, 7 as the valid changes left it.
            lua.Run("v = Vector3(1, 2, 3) v.y = 9 v:Set(v.x, v.y, 7) r = Rect(0, 0, 1, 1) r.width = 5 ok = pcall(v.setItem, v, 3, 1)");
            Assert.Equal("1 9 7 5 false", Eval(lua, "v.x, v.y, v.z, r.width, ok"));
        }
    }

    /// <summary>
    /// The expected entries are keys and values written one after the other. Lists and arrays count
    /// from 0, so "a" and "b" give 0a1b, while a dictionary has its own keys and gives a1b2. Its
    /// Values are numbers with an index: 0 and 1, then 1 and 2, hence 0112.
    /// </summary>
    [Theory]
    [InlineData("list", "0a1b", 2)]
    [InlineData("array", "0a1b", 2)]
    [InlineData("fixed", "0a1b", 2)]
    [InlineData("dictionary", "a1b2", 2)]
    [InlineData("dictionary.Keys", "0a1b", 2)]
    [InlineData("dictionary.Values", "01" + "12", 2)]
    public void CollectionsHaveLengthAndIteration(string collection, string entries, int count)
    {
        foreach (var dialect in new[] { LuaDialect.Game, LuaDialect.PlugIn })
        {
            // The states in the fields lack most collection types, so each dialect gets a state
            // here that knows the engine's types.
            using var lua = new LuaState(new LuaTypes(dialect).AddEngine());
            lua.SetGlobal("list", new List<string> { "a", "b" });
            lua.SetGlobal("array", new[] { "a", "b" });
            lua.SetGlobal<object>("fixed", new List<string> { "a", "b" }.AsReadOnly());
            lua.SetGlobal("dictionary", new Dictionary<string, int> { ["a"] = 1, ["b"] = 2 });
            // Goes through the collection twice, with pairs and with the enumerator. A step counts
            // if Current is neither nil nor false, so a missing value shows as a smaller number.
            // The length operator and Count must then agree with the steps.
            lua.Run($"""
                text, steps = '', 0
                for key, value in pairs({collection}) do text = text .. key .. value end
                local enumerator = ({collection}):GetEnumerator()
                while enumerator:MoveNext() do steps = steps + (enumerator.Current and 1 or 0) end
                """);
            Assert.Equal($"{entries} {count} {count} {count}", Eval(lua, $"text, steps, #{collection}, ({collection}).Count"));
        }
    }

    [Fact]
    public void ListIndicesStartAtZero()
    {
        using var lua = new LuaState(new LuaTypes(LuaDialect.Game).AddEngine());
        // An array of three lists that are all null at first, so a script reads nil from a slot
        // until it fills it.
        lua.SetGlobal("slots", new List<string>?[3]);
        // The table becomes a list with "x" when it is assigned. Add puts "y" behind it and the
        // last assignment replaces index 0, which leaves z and y.
        lua.Run("slots[2] = { 'x' } slots[2]:Add 'y' slots[2][0] = 'z'");
        Assert.Equal("nil z y 3 2", Eval(lua, "slots[0], slots[2][0], slots[2][1], slots.Length, #slots[2]"));
        // Indices run from 0 to 2, so 3 is an error and not nil as in a Lua table.
        Assert.Throws<LuaException>(() => lua.Run("local none = slots[3]"));
    }

    [Fact]
    public void ScriptsAddAndRemoveCallbacks()
    {
        // The log shows which calls reached f: 1 while it listens, not 2, 3 after the assignment,
        // 4 twice since f was added again, 5 once after one removal, and not 6. The error at 7
        // doesn't stop the script, so 8 still follows. Removal requires that the same Lua function
        // is recognized when it is passed again.
        _plugIn.Run("""
            log = ''
            local function f(text) log = log .. text end
            s:Listen(f) s:Say('1') s:Forget(f) s:Say('2')
            s.heard = f s:Say('3')
            s.heard = { '+=', f } s:Say('4')
            s.heard = { '-=', f } s:Say('5')
            s.heard = nil s:Say('6')
            s.heard = function() error('logged') end s:Say('7') f('8')
            """);
        Assert.Equal("134458", _plugIn.Get<string>("log"));
        // Plug-in scripts can assign to the callback but not read it, while game scripts below
        // read it, add to it and call it.
        Assert.Throws<LuaException>(() => Eval(_plugIn, "s.heard"));
        // The first function adds x once and the second twice, so one call through the combined
        // delegate gives three.
        _game.Run("log = '' s.heard = function(t) log = log .. t end s.heard = s.heard + TextAction(function(t) log = log .. t .. t end) s.heard('x')");
        Assert.Equal("xxx", _game.Get<string>("log"));
    }

    /// <summary>
    /// A Lua number that is a double is exact up to 2^53, about 9 * 10^15, and this id is far
    /// larger. It must survive as a table key, as text and in a sum, where a double would lose the
    /// last digits. The id can also be set from text, and compares equal to a plain number.
    /// </summary>
    [Fact]
    public void GameScriptsKeepFullInt64Precision()
    {
        _game.Run("""
            local names = { [s.id] = 'me' }
            found, text = names[s.id], tostring(s.id)
            s.id = s.id + 1
            local last = s.id
            s.id = '42'
            small = s.id == 42
            s.id = last
            """);
        Assert.Equal("me 1234567890123456789 true 1234567890123456790", Eval(_game, "found, text, small, s.id"));
    }

    /// <summary>
    /// One enum for each of the eight integer types that can underlie one, since size and sign
    /// differ. They need no members, as the test casts the extreme values.
    /// </summary>
    private enum Tiny : sbyte;

    private enum Small : byte;

    private enum Short : short;

    private enum UShort : ushort;

    private enum Int : int;

    private enum UInt : uint;

    private enum Wide : long;

    private enum UWide : ulong;

    /// <summary>
    /// Takes the limits of each number type, where a conversion through a type that is too small,
    /// signed or inexact would show.
    /// </summary>
    [Fact]
    public void NumbersRoundTripExactly()
    {
        AssertRoundTrip(sbyte.MinValue, sbyte.MaxValue);
        AssertRoundTrip(byte.MinValue, byte.MaxValue);
        AssertRoundTrip(short.MinValue, short.MaxValue);
        AssertRoundTrip(ushort.MinValue, ushort.MaxValue);
        AssertRoundTrip(int.MinValue, int.MaxValue);
        AssertRoundTrip(uint.MinValue, uint.MaxValue);
        AssertRoundTrip(long.MinValue, long.MaxValue);
        AssertRoundTrip(ulong.MinValue, ulong.MaxValue);
        AssertRoundTrip((Tiny)sbyte.MinValue, (Tiny)sbyte.MaxValue);
        AssertRoundTrip((Small)byte.MinValue, (Small)byte.MaxValue);
        AssertRoundTrip((Short)short.MinValue, (Short)short.MaxValue);
        AssertRoundTrip((UShort)ushort.MinValue, (UShort)ushort.MaxValue);
        AssertRoundTrip((Int)int.MinValue, (Int)int.MaxValue);
        AssertRoundTrip((UInt)uint.MinValue, (UInt)uint.MaxValue);
        AssertRoundTrip((Wide)long.MinValue, (Wide)long.MaxValue);
        AssertRoundTrip((UWide)ulong.MinValue, (UWide)ulong.MaxValue);
        AssertRoundTrip(char.MinValue, char.MaxValue);
        AssertRoundTrip(float.MinValue, float.Epsilon);
        AssertRoundTrip(double.MinValue, double.Epsilon);

        // Sets each number as a global in both dialects and reads it back as the same type. T is
        // inferred from the arguments, so an enum goes through as an enum and not as its number.
        void AssertRoundTrip<T>(T first, T second) where T : IFormattable
        {
            foreach (var number in new[] { first, second })
            {
                foreach (var lua in new[] { _game, _plugIn })
                {
                    lua.SetGlobal("n", number);
                    Assert.Equal(number, lua.Get<T>("n"));
                }
                // Whole numbers must also read correctly in a script. Characters appear as their
                // code and enums as their number, for which "D" is the format. Fractions are left
                // out, as their text may be rounded.
                if (number is not (float or double))
                {
                    Assert.Equal(number is char letter ? $"{(int)letter}" : number.ToString("D", null), Eval(_game, "n"));
                }
            }
        }
    }

    [Fact]
    public void HostObjectsKeepIdentityUntilReleased()
    {
        // rawequal skips any equality that the binding defines, so true means that both reads gave
        // the very same Lua object.
        _game.Run("s.friend = Subject.New('f') kept = s.friend same = rawequal(kept, s.friend)");
        Assert.True(_game.Get<bool>("same"));
        var referenced = _game.HostObjectCount;
        // Drops the script's reference and makes 100 short-lived objects, as reading the area
        // gives Lua a value to hold each time.
        _game.Run("kept = nil for i = 1, 100 do local r = s.area end");
        _game.CollectGarbage();
        // The count must fall below what it was before the loop, so it is not enough that the
        // loop's objects are gone.
        Assert.True(_game.HostObjectCount < referenced);
        // The subject in C# still holds its friend, so the script can reach it again after Lua has
        // let go of it.
        Assert.Equal("f", Eval(_game, "s.friend.name"));
    }

    [Fact]
    public void DestroyedObjectsAreNilOrReportTheirType()
    {
        using var host = new HeadlessHost();
        using var lua = new LuaState(new LuaTypes(LuaDialect.Game)
            .Add<Object>("Object").Add<GameObject>("GameObject").Add<Transform>("Transform").Add<Component>("Component").Add<EngineApi.UI.Image>("Image"));
        // The name is copied while the object lives. The transform stays in a global and is
        // destroyed along with its object.
        lua.Run("o = GameObject.New('x') t = o.transform n = o.name Object.DestroyImmediate(o)");
        Assert.Equal("x", lua.Get<string>("n"));
        // The value nil would not fit a position either, but the message has to name the destroyed
        // object, with its type and the place in the script.
        Assert.Contains("script:1: this Transform is destroyed", Assert.Throws<LuaException>(() => lua.Run("t.position = nil")).Message);
        lua.Run("gone = GameObject.Find('x') == nil");
        Assert.True(lua.Get<bool>("gone"));
        // The variable still holds the destroyed image, and IsDestroyed must be callable on it
        // without an error.
        lua.Run("image = GameObject.New('y'):AddComponent('Image') before = image:IsDestroyed() Object.DestroyImmediate(image) after = image:IsDestroyed()");
        Assert.Equal((false, true), (lua.Get<bool>("before"), lua.Get<bool>("after")));
    }

    [Fact]
    public void ScriptsInstantiateFindAndDestroyObjects()
    {
        using var host = new HeadlessHost();
        // Both dialects share one host and so one scene, which is why the loop clears it at its
        // end.
        foreach (var dialect in new[] { LuaDialect.Game, LuaDialect.PlugIn })
        {
            using var lua = new LuaState(new LuaTypes(dialect).Add<Object>("Object").Add<GameObject>("GameObject").Add<Transform>("Transform")
                .Add<Vector3>("Vector3").Add<Quaternion>("Quaternion"));
            lua.SetGlobal("box", new GameObject("Box"));
            lua.SetGlobal("shelf", new GameObject("Shelf").transform);
            // Covers three forms of Instantiate: the object alone, with a parent, and with
            // position and rotation. Clones get "(Clone)" after their name. Eval evaluates the
            // expression twice, so more clones are left than the expression shows.
            Assert.Equal("Box(Clone) Shelf 3", Eval(lua,
                "Object.Instantiate(box).name, Object.Instantiate(box, shelf, false).transform.parent.name, "
                + "Object.Instantiate(box, Vector3(1, 2, 3), Quaternion.identity).transform.position.z"));
            Assert.Equal("Box", Eval(lua, "Object.FindObjectOfType(GameObject).name"));
            // shelf is a transform and not a game object. The assertion after the frames expects
            // that neither call has removed it or its object.
            lua.Run("Object.DestroyImmediate(box, true) Object.DestroyImmediate(shelf) Object.Destroy(shelf)");
            host.RunFrames();
            Assert.Equal("Shelf", Eval(lua, "shelf.gameObject.transform.name"));
            // Removes the clones and the shelf, so that the second dialect finds its own objects.
            foreach (var remaining in Object.FindObjectsOfType<GameObject>())
            {
                Object.DestroyImmediate(remaining);
            }
        }
    }

    /// <summary>Valid and invalid calls that depend on the overloads of the engine's members and on the list of its types.</summary>
    [Theory]
    [InlineData("GameObject('a').name, GameObject('a', UI.Slider):GetComponent('Slider').name, tostring(Component())", "a a nil")]
    [InlineData("tostring(GameObject('a', UI.Slider):GetComponent(UI.Slider).handleRect)", "nil")]
    [InlineData("GameObject('a').scene.name ~= nil, GameObject('a').transform.localToWorldMatrix ~= nil, Screen.currentResolution.width > 0", "true true true")]
    [InlineData("Event(3).displayIndex, Event(Event(3)).displayIndex, pcall(Event, true), pcall(Event, '1')", "3 3 false false")]
    [InlineData("type(GameObject(nil).name)", "string")]
    [InlineData("GameObject('a', UI.Slider, UI.Slider)", "New object failed.")]
    [InlineData("GameObject('a', 'Slider')", "arg 3 expect Type, got string")]
    [InlineData("Event(nil)", "Event to copy from is null.")]
    [InlineData("heard(UI.Toggle.ToggleEvent(), true), heard(UI.Slider.SliderEvent(), 0.5), heard(UI.InputField.SubmitEvent(), 'x')", "true 0.5 x")]
    [InlineData("Rect(1, 2, 3, 4):Contains(Vector2(2, 3)), Rect():Overlaps(Rect()), Rect(Vector2(1, 2), Vector2(3, 4)).yMax", "true false 6")]
    [InlineData("UI.LayoutUtility.GetLayoutProperty(GameObject('a', UI.LayoutElement).transform, function() return 5 end, 2)", "5")]
    [InlineData("sorted(4, 1, 3):getItem(0), sorted(4, 1, 3):Find(function(i) return i > 3 end), sorted(2):BinarySearch(1), ListInt(sorted(7, 8)).Count", "4 4 -1 2")]
    public void PlugInCallsGiveResultOrError(string expression, string expected)
    {
        // The engine's objects that the expressions create need a running host, so it is made
        // before the state and disposed after it.
        using var host = new HeadlessHost();
        using var lua = new LuaState(new LuaTypes(LuaDialect.PlugIn).AddEngine());
        // The loop copies the entries of EngineApi to the globals, so that expressions can write
        // Event or UI.Slider. heard returns what a listener got from the event, which shows that
        // the value passes both ways. sorted compares in reverse, so 4, 1, 3 becomes 4, 3, 1.
        // BinarySearch(1) in a list with 2 alone gives -1, the complement of the index 0 where 1
        // would belong.
        lua.Run("""
            for name, value in pairs(EngineApi) do _G[name] = value end
            function heard(event, value)
              local got
              event:AddListener(function(v) got = v end)
              event:Invoke(value)
              return got
            end
            function sorted(...)
              local list = ListInt()
              for _, value in ipairs { ... } do list:Add(value) end
              list:Sort(function(a, b) return b - a end)
              return list
            end
            """);
        // pcall puts either the results or the error message into result, so valid and invalid
        // calls are checked alike. Unlike in Eval, the expression is evaluated once and counted by
        // the table's length, so cases that expect nil turn it into text themselves.
        lua.Run($"ok, result = pcall(function() local all = {{ {expression} }} for i = 1, #all do all[i] = tostring(all[i]) end return table.concat(all, ' ') end)");
        // Contains leaves room for what surrounds the text, such as the message that a failed
        // pcall at the end of an expression adds after false.
        Assert.Contains(expected, lua.Get<string>("result"));
    }
}
