/*
 * Tests how the text filter masks listed words and cleans names, and that accounts apply the
 * current word list whenever a profile is read.
 */
using System.Net;

namespace Server.Tests;

public sealed class TextFilterTests
{
    /// <summary>
    /// The list mixes line endings and has a space after a word, neither of which may matter. Each
    /// masked character becomes one asterisk, so "son of a Gun" gives twelve. The simplified
    /// characters in the list also match traditional ones.
    /// </summary>
    [Theory]
    [InlineData("Turnip happens", "****** happens")]
    [InlineData("TURNIPS, ｔｕｒｎｉｐ!", "******S, ******!")]
    [InlineData("MrTurnip_turnip", "Mr******_******")]
    [InlineData("tUrnip, superturniphead, aSS", "******, super******head, ***")]
    // Short words are only masked where a word begins.
    [InlineData("A class of their own", "A class of their own")]
    [InlineData("ass! Son of  a son of a Gun", "***! Son of  a ************")]
    [InlineData("你這個壞蛋turnip", "你這個********")]
    public void ListedWordsAreMaskedInAnySpelling(string text, string masked) =>
        Assert.Equal(masked, new TextFilter(static () => "turnip\r\nASS \nson of a gun\n坏蛋", TimeProvider.System).MaskWords(text));

    [Theory]
    [InlineData(" Ann\n ", "Ann")]
    [InlineData("👩‍🚀 <b>", "👩‍🚀 ＜b>")]
    [InlineData("नि", "नि")]
    [InlineData("\u3164\u200B \u2800\u3000\uFFA0\u00AD\uFE0F", "Player")]
    public void NamesAreCleaned(string requestedName, string name) => Assert.Equal(name, TextFilter.WithoutWordList.CleanName(requestedName));

    [Fact]
    public void NewWordsApplyToExistingNames()
    {
        // The filter's lambda captures the variable itself, so assigning a new text changes what
        // it reads next.
        var (list, clock) = ("", new ManualClock());
        using var database = new Database(null);
        var accounts = new AccountStore(database, new(() => list, clock));
        var uuid = accounts.Login([1], IPAddress.Loopback, static () => new() { Name = "Turnip" }).Uuid;
        // The third round shows that masking doesn't alter the stored name: without the word,
        // "Turnip" is back.
        foreach (var (words, name) in new[] { ("", "Turnip"), ("turnip", "******"), ("", "Turnip") })
        {
            list = words;
            // The filter gets its time from this clock, so without the step no time would pass for
            // it between two lists.
            clock.Advance(TimeSpan.FromSeconds(1));
            Assert.Equal(name, accounts.Find(uuid)!.Profile.Name);
        }
    }
}
