/*
 * Checks the text form of maps: ToJson must write a fixed order of members and a fixed number
 * format, and FromJson must restore values, fill in defaults and keep unknown members. Text that
 * is damaged, nested too deeply or too large must end in a FormatException, not in a half-read
 * map. These tests need no running game; only the one for weapon turns creates a game object and
 * therefore a host.
 */
using Client.Maps;
using Map = Client.Maps.Serializable.Map;

namespace Client.Tests.Maps;

public class MapDocumentTests
{
    /// <summary>
    /// Compares the whole text, so a member that is added, moved or given another default fails
    /// here.
    /// </summary>
    [Fact]
    public void EmptyMapWritesAllMembersInOrder() => Assert.Equal(
        """{"TAG_FOR_MAP_JSON":true,"version":"1.1","uuid":0,"creator":0,"theme":1,"background":1,"layers":[],"blocks":[],"objects":[],"terrain":[],"colliders":[],"spawn":{"points":[]},"weapon_spawn_points":{"points":[],"ids":[]},"name":"","brief":"","MapInfoMode":0,"map_parkour":null,"map_expansion":null}""",
        new Map().ToJson());

    /// <summary>
    /// Digits after the third are cut towards zero: 0.1875 becomes 0.187 and -0.1875 becomes
    /// -0.187. Tiny negative numbers lose their sign as well. Large numbers are written in full
    /// below 2 to the power of 50 and with an exponent from there on.
    /// </summary>
    [Theory]
    [InlineData(0.1f, "0.1")]
    [InlineData(-2.00049f, "-2")]
    [InlineData(1.0005f, "1")]
    [InlineData(0.1875f, "0.187")]
    [InlineData(-0.1875f, "-0.187")]
    [InlineData(-0.0002f, "0")]
    [InlineData(0.0002f, "0")]
    [InlineData(-3.25f, "-3.25")]
    [InlineData(1e15f, "999999986991104")]
    [InlineData(1.125899906842624e15f, "1.12589990684262E+15")]
    public void NumbersHaveAtMostThreeDecimals(float number, string text) => Assert.Equal(text, MapRecordJson.FormatNumber(number));

    [Fact]
    public void DocumentRoundTrips()
    {
        // The values sit at the edges of the format: an id beyond the signed 32-bit range, the
        // largest ulong, and a name with quotes, a line break and a surrogate pair.
        var map = new Map
        {
            uuid = 3_000_000_000,
            creator = ulong.MaxValue,
            name = "山\"\\\n/é😀",
            map_parkour = new() { edgebox_left = 44.87f, edgebox_right = -44.3f },
            layers = [new() { layerIndex = 21, moveFactorX = 0.35f }],
            objects = [new() { prefab = "14001", layerIndex = 21, decorateIndex = 106,
                transform = new() { position = new(0, 1 / 3f, -15000.123f), scale = new(1, 2.5f, 1) } }],
            weapon_spawn_points = new() { points = [new(0, 1, 2)], ids = [new() { ids = [-1, 4] }] },
        };
        var text = map.ToJson();
        Assert.Contains("""
            "name":"\u5C71\"\\\n/\u00E9\uD83D\uDE00"
            """, text);
        var read = Map.FromJson(text)!;
        // Writing shortens numbers, such as 1/3 to 0.333, so the two texts must match while the
        // two maps need not.
        Assert.Equal(text, read.ToJson());
        Assert.Equal(map.creator, read.creator);
        Assert.Equal(map.name, read.name);
    }

    /// <summary>
    /// The reader rejects an escaped half pair, so the writer has to replace it, or a saved map
    /// could never be opened again.
    /// </summary>
    [Fact]
    public void LoneSurrogateKeepsDocumentValid() =>
        Assert.Equal("ab\uFFFD", Map.FromJson(new Map { name = "ab\uD83D" }.ToJson())!.name);

    [Fact]
    public void MissingAndNullMembersUseDefaultsAndUnknownAreKept()
    {
        // Of two themes the last one wins. A null list or spawn becomes an empty object, so
        // readers need no null checks.
        var map = Map.FromJson("""{ "objects": [{"transform":{"position":{"y":2}}}], "extra": {"a":[1,{}]}, "spawn": null, "theme": 3, "theme": 4, "layers": null }""")!;
        Assert.Equal(4, map.theme);
        Assert.Equal("1.1", map.version);
        Assert.Empty(map.spawn.points);
        Assert.Empty(map.layers);
        // Here ToString returns the engine's vector.
        Assert.Equal(new Vector3(0, 2, 0), map.objects[0].transform.position.ToString());
        Assert.Equal(Vector3.one, map.objects[0].transform.scale.ToString());
        // Unknown members go to the end with their text untouched, even the space after the colon.
        Assert.EndsWith(""","extra": {"a":[1,{}]}}""", map.ToJson());
    }

    /// <summary>
    /// Whole-number members accept neither 4.0 nor values beyond int, and 1e99 overflows a float.
    /// Null is allowed for a member but not as an element of a list.
    /// </summary>
    [Theory]
    [InlineData("{")]
    [InlineData("[]")]
    [InlineData("<html>TAG_FOR_MAP_JSON</html>")]
    [InlineData("""{"theme":"4"}""")]
    [InlineData("""{"theme":4.0}""")]
    [InlineData("""{"theme":3000000000}""")]
    [InlineData("""{"name":5}""")]
    [InlineData("""{"objects":[null]}""")]
    [InlineData("""{"layers":[{"moveFactorX":1e99}]}""")]
    [InlineData("""{"name":"\uD83D"}""")]
    [InlineData("""{"a":[[[[[[[[[[[[[[[[[]]]]]]]]]]]]]]]]]}""")]
    public void InvalidDocumentIsRejected(string text) => Assert.Throws<FormatException>(() => Map.FromJson(text));

    [Fact]
    public void OversizedDocumentIsRejected()
    {
        // 5000 empty pieces take only about 15,000 characters, so this concerns the number of
        // pieces; the next line concerns the length, which even trailing spaces count towards.
        Assert.Throws<FormatException>(() => Map.FromJson($$"""{"objects":[{{string.Join(',', Enumerable.Repeat("{}", 5000))}}]}"""));
        Assert.Throws<FormatException>(() => Map.FromJson("{}" + new string(' ', MapRecordJson.MaxTextLength)));
    }

    [Theory]
    [InlineData(null, false)]
    [InlineData("", false)]
    [InlineData("TAG_FOR_MAP_JSON", false)]
    [InlineData("""{"TAG_FOR_MAP_JSON":true}""", true)]
    public void RecognizesMapByTag(string? text, bool isMap) => Assert.Equal(isMap, Map.IsMapJson(text));

    /// <summary>
    /// In weapon_ids, -1 marks an empty slot. The turn passes over it and wraps around, and a list
    /// with nothing but empty slots gives -1 instead of searching forever.
    /// </summary>
    [Fact]
    public void WeaponsTakeTurnsAndSkipEmptySlots()
    {
        using var host = new HeadlessHost();
        var tag = new GameObject("p1").AddComponent<EditorWeaponSpawnPointTag>();
        Assert.Equal(-1, tag.GetNextWeaponIndex());
        tag.weapon_ids = [-1, 5, -1, 7];
        Assert.Equal([5, 7, 5, 7], Enumerable.Range(0, 4).Select(_ => tag.GetNextWeaponIndex()));
        tag.weapon_ids = [-1, -1];
        Assert.Equal(-1, tag.GetNextWeaponIndex());
    }
}
