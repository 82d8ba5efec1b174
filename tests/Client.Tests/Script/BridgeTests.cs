/*
 * Calls the functions behind the Lua bridge directly from C#, without a Lua state. Most tests
 * compare pure results for texts, passwords, dates and rankings. The last two need objects in the
 * scene, a BattleServer for sending and a Text for animation, and let GameTest's simulated time
 * run where it matters.
 */
using Client.Bridge;
using Client.Data;
using Client.Net;
using EngineApi.UI;

namespace Client.Tests.Script;

public sealed class BridgeTests : GameTest
{
    /// <summary>
    /// "l_1" contains an underscore like the row above it, but is expected to give 1 instead of 2,
    /// so the check behind code 1 takes precedence.
    /// </summary>
    [Theory]
    [InlineData("letters1", 0)]
    [InlineData("letterss", 3)]
    [InlineData("letter 1", 2)]
    [InlineData("letter_1", 2)]
    [InlineData("l_1", 1)]
    public void PasswordCheckReturnsProblemCode(string password, int code) => Assert.Equal(code, LuaCodeBridgeExtras.CheckPassword(password));

    [Theory]
    [InlineData("12345", "12345")]
    [InlineData("WUG77", "77")]
    [InlineData("wugx1", null)]
    [InlineData("wug", null)]
    public void AccountNumberMayHavePrefix(string text, string? number) => Assert.Equal(number, LuaCodeBridgeExtras.AccountGetValidUUID(text));

    [Fact]
    public void TextsAreCleanedCutMeasuredAndChecked()
    {
        Assert.Equal("a b", LuaCodeBridge.ProcessPlayerName("  a   b  "));
        Assert.Equal("", LuaCodeBridge.ProcessPlayerName(" \u3164 "));
        Assert.Equal("a  b", LuaCodeBridgeExtras.FromatUserName("  a   b  "));
        // A range that leaves the text gives "" instead of an exception: start 2 with length 2
        // would end at 4 in a text of 3. Without a length, the rest of the text is returned.
        Assert.Equal(("b", "", "", "b"),
            (LuaCodeBridgeExtras.GetSubString("abc", 1, 1), LuaCodeBridgeExtras.GetSubString("abc", 2, 2),
            LuaCodeBridgeExtras.GetSubString("abc", -1), LuaCodeBridgeExtras.GetSubString("ab", 1)));
        // In UTF-8 these characters take 1 + 2 + 3 = 6 bytes, and in UTF-16 three units, so the 5
        // is neither of these lengths.
        Assert.Equal(5, LuaCodeBridgeExtras.GetNameStringLength("aé中"));
        Assert.Equal("a\u3000b{x}", LuaCodeBridgeExtras.StringInsertSpace("a{0}b{x}", 1));
        Assert.Throws<FormatException>(() => LuaCodeBridgeExtras.StringInsertSpace("{1}", 1));
        Assert.True(LuaCodeBridgeExtras.CheckInvalidChar("a b") && !LuaCodeBridgeExtras.CheckInvalidChar("名字"));
    }

    [Fact]
    public void DaysWeeksAndDatesFollowTimeZone()
    {
        const int Day = 86400;
        Assert.False(LuaCodeBridgeExtras.IsSameDay(Day - 1, Day));
        // 28800 seconds are 8 hours. In UTC+8 the second day therefore starts at Day - 28800 =
        // 57600, and the second before it still belongs to the first day.
        Assert.True(LuaCodeBridgeExtras.IsSameDayUTC_8_Hour(0, Day - 28801));
        Assert.False(LuaCodeBridgeExtras.IsSameDayUTC_8_Hour(Day - 28801, Day - 28800));
        // 1970-01-01 was a Thursday, so days 4 and 11 are Mondays one week apart.
        Assert.Equal((0, 1), (LuaCodeBridgeExtras.GetWeekUTC_8_Hour(4 * Day, 0), LuaCodeBridgeExtras.GetWeekUTC_8_Hour(11 * Day, 0)));
        // 3600 is 01:00 in UTC and 09:00 in UTC+8. An unknown format gives an empty text.
        Assert.Equal(("1970-01-01", "1970-01-01   09:00:00", ""), (LuaCodeBridgeExtras.GetDateFromTimeStamp("0", "YYMMDD"),
            LuaCodeBridgeExtras.GetDateFromTimeStamp("3600", "YYMMDDHHMMSS"), LuaCodeBridgeExtras.GetDateFromTimeStamp("0", "x")));
    }

    /// <summary>
    /// The last pair of the text gets rank 1. If the own id isn't among the pairs, a row for the
    /// player is added from the first two fields, with rank 0 if the first is no number.
    /// </summary>
    [Theory]
    [InlineData("7,Me,111,A,222,B,", "222", "222 B 1 True,111 A 2 False")]
    [InlineData("7,Me,111,A,222,B,", "999", "222 B 1 False,111 A 2 False,999 Me 7 True")]
    [InlineData("x,Me", "999", "999 Me 0 True")]
    [InlineData("x", "999", "")]
    public void RankingsAreParsedFromEnd(string text, string own, string expected)
    {
        // The parser compares ids with this static value, which is reset before the assertion so
        // that a failure doesn't leave it set.
        StaticData.uuid = own;
        var rows = new List<string>();
        LuaCodeBridgeExtras.UIPanelSpringFestival2018ListXXXSplit(text, (id, name, rank, self) => rows.Add($"{id} {name} {rank} {self}"));
        StaticData.uuid = "";
        Assert.Equal(expected, string.Join(',', rows));
    }

    [Fact]
    public void NewMessagesAreDistinctAfterSendingOneTwice()
    {
        new GameObject("link").AddComponent<BattleServer>();
        var message = LuaCodeBridgeExtras.CreateMsgLuaMsg();
        // If sending put a message back for reuse twice, the two calls below could return the same
        // object.
        LuaCodeBridgeExtras.BattleServerSend(message);
        LuaCodeBridgeExtras.BattleServerSend(message);
        Assert.NotSame(LuaCodeBridgeExtras.CreateMsgLuaMsg(), LuaCodeBridgeExtras.CreateMsgLuaMsg());
    }

    [Fact]
    public void OnlySuitableComponentsAreAnimated()
    {
        var text = new GameObject("text", typeof(RectTransform)).AddComponent<Text>();
        // A Text has nothing to fill, so no animation starts. The number runs for 1 second: after
        // 0.3 seconds it is under way, and after 1.1 seconds it must be exactly at its end.
        Assert.Null(LuaCodeBridge.DoFillAmount(text.transform, 0, 1, 1));
        Assert.NotNull(LuaCodeBridge.DoNumberText(text.transform, 0, 10, 1));
        Game.Run(0.3f);
        Assert.InRange(int.Parse(text.text), 1, 9);
        Game.Run(0.8f);
        Assert.Equal("10", text.text);
    }
}
