/*
 * Checks how PlayerTexts masks listed words in what players write, and that it follows changes of
 * the list.
 */
namespace Server.Tests;

public sealed class PlayerTextsTests
{
    /// <summary>
    /// Each masked character becomes one asterisk: "son of a Gun" gives 12. The simplified 坏蛋 in
    /// the list also matches the traditional 壞蛋.
    /// </summary>
    [Theory]
    [InlineData("Turnip happens", "****** happens")]
    [InlineData("TURNIPS, ｔｕｒｎｉｐ!", "******S, ******!")]
    [InlineData("MrTurnip_turnip", "Mr******_******")]
    // Harmless words with a listed one inside.
    [InlineData("A class of their own", "A class of their own")]
    [InlineData("ass! Son of  a son of a Gun", "***! Son of  a ************")]
    [InlineData("你這個壞蛋turnip", "你這個********")]
    public void WordsAreMaskedHoweverTheyAreWritten(string text, string masked) =>
        Assert.Equal(masked, new PlayerTexts(static () => "turnip\r\nASS \nson of a gun\n坏蛋").WithMasks(text));

    [Fact]
    public void ANewWordCountsAtOnce()
    {
        var list = "";
        // The lambda captures the variable, so each assignment below changes what the same
        // PlayerTexts reads.
        var texts = new PlayerTexts(() => list);
        Assert.Equal("Turnip", texts.WithMasks("Turnip"));
        list = "Turnip";
        Assert.Equal("******", texts.WithMasks("Turnip"));
        list = "";
        Assert.Equal("Turnip", texts.WithMasks("Turnip"));
    }
}
