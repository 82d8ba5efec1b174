/*
 * Pins down colour conversions between RGB, HSV, HTML text and linear space, by converting there
 * and back or comparing with known values.
 */
namespace EngineApi.Tests;

public class ColorTests
{
    /// <summary>
    /// For (1, 0, 0.5) red is largest, so the hue is (0 - 0.5) / 6 = -1/12, which wraps to 11/12.
    /// Grey and black have no hue, and 0 is expected instead of the NaN from a division by zero.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0, 0, 1, 1)]
    [InlineData(0, 0.5f, 0, 1 / 3f, 1, 0.5f)]
    [InlineData(1, 0, 0.5f, 11 / 12f, 1, 1)]
    [InlineData(0.25f, 0.25f, 0.5f, 2 / 3f, 0.5f, 0.5f)]
    [InlineData(0.3f, 0.3f, 0.3f, 0, 0, 0.3f)]
    [InlineData(0, 0, 0, 0, 0, 0)]
    public void HsvConvertsBothWays(float r, float g, float b, float h, float s, float v)
    {
        Color.RGBToHSV(new(r, g, b), out var hue, out var saturation, out var value);
        Assert.True(new Vector3(h, s, v) == new Vector3(hue, saturation, value));
        Assert.True(new Color(r, g, b) == Color.HSVToRGB(h, s, v));
    }

    [Fact]
    public void HdrKeepsValuesAboveOne()
    {
        Assert.Equal(new Color(2, 0, 0), Color.HSVToRGB(0, 1, 2));
        Assert.Equal(new Color(1, 0, 0), Color.HSVToRGB(0, 1, 2, hdr: false));
    }

    [Theory]
    [InlineData("#F80", "FF8800FF")]
    [InlineData("#f80c", "FF8800CC")]
    [InlineData("#FF8000", "FF8000FF")]
    [InlineData("#12345678", "12345678")]
    [InlineData("Orange", "FFA500FF")]
    [InlineData("#12345", null)]
    [InlineData("#GG0000", null)]
    [InlineData("FF8000", null)]
    [InlineData("", null)]
    [InlineData(null, null)]
    public void ParseReadsOnlyNamesAndHex(string? text, string? expected)
    {
        Assert.Equal(expected != null, ColorUtility.TryParseHtmlString(text, out var color));
        // A failed parse still sets the out colour, to opaque white.
        Assert.Equal(expected ?? "FFFFFFFF", ColorUtility.ToHtmlStringRGBA(color));
    }

    [Fact]
    public void ToHtmlStringRoundsAndClamps()
    {
        // 0.5 * 255 = 127.5 rounds up to 128, hex 80; truncation would give 7F.
        Assert.Equal("FF8000", ColorUtility.ToHtmlStringRGB(new(1, 0.5f, 0)));
        Assert.Equal("FF0000FF", ColorUtility.ToHtmlStringRGBA(new(3, -1, 0, 1)));
    }

    [Fact]
    public void LinearAndGammaConvertBothWays()
    {
        // 0.02 lies on the straight part of the sRGB curve near black and 0.5 on its power part,
        // so both are covered.
        var color = new Color(0.5f, 0.02f, 1, 0.3f);
        Assert.Equal(0.2140f, color.linear.r, 1e-4f);
        Assert.True(color.linear.gamma == color);
    }
}
