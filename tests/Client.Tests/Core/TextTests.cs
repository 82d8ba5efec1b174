/*
 * Tests the text tools: the word filter, conversion of Chinese characters, the flat record format,
 * configuration values and reading time. The filter and the conversion belong together, since
 * masking compares text regardless of script. Most parsers here answer bad input with a default
 * value and not an exception, so the cases spell out which default applies.
 */
using Client.Core;

namespace Client.Tests.Core;

public sealed class TextTests
{
    private static TrieFilter Filter(params string[] words)
    {
        var filter = new TrieFilter();
        Array.ForEach(words, filter.AddKey);
        return filter;
    }

    /// <summary>
    /// In "xabcy" the longer word abcd fails at y, so the match falls back to ab. Case matters, and
    /// an empty word matches nothing.
    /// </summary>
    [Theory]
    [InlineData("ab abcd", "xabcdy", "x****y")]
    [InlineData("ab abcd", "xabcy", "x**cy")]
    [InlineData("bc", "abcbc", "a****")]
    [InlineData("AB", "ab", "ab")]
    [InlineData("我愛你", "說我爱你吧", "說***吧")]
    [InlineData("礙事", "碍事", "**")]
    [InlineData("", "a", "a")]
    public void MasksLongestMatchInEitherChineseScript(string words, string text, string masked) =>
        Assert.Equal(masked, Filter(words.Split(' ')).Replace(text, '*'));

    [Fact]
    public void FindOneMatchesTraditionalCharactersUnlikeHasBadWord()
    {
        var filter = Filter("ab", "abc", "bc", "爱");
        // Overlapping matches are all listed, unlike in Replace, which masks the longest.
        Assert.Equal(["ab", "abc", "bc"], filter.FindAll("abcd"));
        // The result is the text's own spelling, not that of the key. HasBadWord compares without
        // conversion and so misses it.
        Assert.Equal("愛", filter.FindOne("x愛ab"));
        Assert.False(filter.HasBadWord("愛"));
        Assert.True(filter.HasBadWord("x爱"));
    }

    [Fact]
    public void WordListAcceptsAnyLineEnding()
    {
        // If the carriage return stayed part of the first word, that word would match nothing.
        WordFilter.AddWords("坏蛋\r\nfrizzle\n\n");
        Assert.Equal("**, *******!", WordFilter.GetFilterWord("壞蛋, frizzle!"));
    }

    [Fact]
    public void LoadsBuiltInWordList()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        WordFilter.InitLoadWord("Config", "words");
        Assert.Equal("you ***", WordFilter.GetFilterWord("you 王八蛋"));
    }

    [Theory]
    [InlineData("錒皚藹礙愛鞽韝齇絳", "锕皑蔼碍爱鞒鞴齄绦")]
    [InlineData("門車馬鳥龍a爱", "门车马鸟龙a爱")]
    public void ConvertsTraditionalCharactersToSimplified(string traditional, string simplified) =>
        Assert.Equal(simplified, string.Concat(traditional.Select(CharConver.GetSimp)));

    /// <summary>
    /// An entry counts once its comma is reached, so a last one without it is lost. An entry
    /// without a key gets a number, a second colon makes the part before it drop out, and a
    /// repeated key keeps its last value.
    /// </summary>
    [Theory]
    [InlineData("a:1,b:2,", "a:1,b:2,")]
    [InlineData("a:1,b:2", "a:1,")]
    [InlineData("x,", "0:x,")]
    [InlineData("t:12:30,", "12:30,")]
    [InlineData("a:1,a:2,:x,b:,", "a:2,:x,b:,")]
    [InlineData(null, "")]
    public void DecodesFlatRecord(string? text, string encoded) => Assert.Equal(encoded, Json.Decode(text).ToJson());

    [Fact]
    public void ValuesOfOtherTypesReadAsZero()
    {
        var table = HashTable.CreateWithJson("f:1.5,l:9223372036854775807,i: -7 ,n:NaN,");
        // A number that doesn't fit the requested type reads as 0 and isn't rounded or cut: 1.5 is
        // no int, and -7 is no ulong. Spaces around a number are accepted.
        Assert.Equal((0, 1.5f), (table.GetInt("f"), table.GetFloat("f")));
        Assert.Equal((long.MaxValue, 0), (table.GetLong("l"), table.GetInt("l")));
        Assert.Equal((-7, 0ul), (table.GetInt("i"), table.GetUlong("i")));
        Assert.Equal((0f, 0, ""), (table.GetFloat("n"), table.GetInt("none"), table["none"]));
    }

    /// <summary>
    /// A closing brace is what makes a list: "a:1," has none and gives null, not an empty list.
    /// </summary>
    [Theory]
    [InlineData("{a:1,}{b:2,c:3,}", 2)]
    [InlineData("{}", 1)]
    [InlineData("}}", 1)]
    [InlineData("a:1,", null)]
    [InlineData(null, null)]
    public void DecodesRecordList(string? text, int? count) => Assert.Equal(count, Json.MultiDecode(text)?.Count);

    [Fact]
    public void RecordListRoundTrips()
    {
        const string Text = "{a:1,}{b:2,c:3,}";
        Assert.Equal(Text, Json.MultiEncode(Json.MultiDecode(Text)!));
        Assert.Equal("", Json.MultiEncode([]));
    }

    [Fact]
    public void ParsesConfigurationValues()
    {
        Assert.Equal([1, 0, 3], NHelper.ToIntArray("1,x,3", ","));
        Assert.Equal([[1, 2], [3]], NHelper.ToIntTable("1,2;3"));
        Assert.Equal([false], NHelper.ToBoolArray("", ","));
        // The last argument is a factor: -0.5 × 2 = -1.
        Assert.Equal([2f, -1f], NHelper.ToFloatArray("1,-0.5", ",", 2));
        // With fewer than three parts the default is used as a whole; a fourth part is ignored.
        Assert.Equal(Vector3.one, NHelper.ToVector3("1,2", Vector3.one));
        Assert.Equal(new Vector3(1, 2.5f, 3), NHelper.ToVector3("1,2.5,3,4", Vector3.one));
        Assert.Equal([new Vector2(1, 2), new Vector2(3, 4)], NHelper.ToVector2Array("1,2;3,4"));
        Assert.Equal((0, 0f, true), (NHelper.ParseInt(""), NHelper.ParseFloat(" "), NHelper.ParseBool("2")));
        // An empty text gives 0, but here a word throws, while inside ToIntArray it becomes 0.
        Assert.Throws<FormatException>(() => NHelper.ParseInt("x"));
    }

    /// <summary>A Chinese text with the same content gets a similar time, though it has no spaces and far fewer characters.</summary>
    [Theory]
    [InlineData("New content is available. Restarting now!", 8)]
    [InlineData("游戏有新东西了，它们这就来！", 7)]
    [InlineData("👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀👩‍🚀", 1)]
    public void ReadingTimeIsHalfASecondPerWord(string text, int words) => Assert.Equal(words / 2f, ReadingTime.Of(text), 0.8f);
}
