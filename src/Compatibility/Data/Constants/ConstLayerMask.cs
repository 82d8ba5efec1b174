/*
 * Names single-bit layer masks by a number that is one higher than the bit's position, and gives
 * some of them a second name by use. The constants suit masks known in advance, while
 * GetLayerMaskWithIndex computes the same values from a number at run time. Masks can be combined
 * with a bitwise OR.
 */
namespace Client.Data;

/// <summary>
/// Masks that count the layers from 1: <c>Layer13</c> is the bit of the engine's layer 12. Use <c>1 &lt;&lt; ConstLayers.X</c> for a mask of
/// a layer by its engine number.
/// </summary>
public static class ConstLayerMask
{
    /// <summary>
    /// The empty mask, which selects no layer; counting from 1 leaves no bit for 0.
    /// </summary>
    public const int Layer0 = 0;
    public const int Layer1 = 1 << 0;
    public const int Layer2 = 1 << 1;
    public const int Layer3 = 1 << 2;
    public const int Layer4 = 1 << 3;
    public const int Layer5 = 1 << 4;
    public const int Layer6 = 1 << 5;
    public const int Layer7 = 1 << 6;
    public const int Layer8 = 1 << 7;
    public const int Layer9 = 1 << 8;
    public const int Layer10 = 1 << 9;
    public const int Layer11 = 1 << 10;
    public const int Layer12 = 1 << 11;
    public const int Layer13 = 1 << 12;
    public const int Layer14 = 1 << 13;
    public const int Layer15 = 1 << 14;
    public const int Layer16 = 1 << 15;
    public const int Layer17 = 1 << 16;
    public const int Layer18 = 1 << 17;
    public const int Layer19 = 1 << 18;
    public const int Layer20 = 1 << 19;
    public const int Layer21 = 1 << 20;
    public const int Layer22 = 1 << 21;
    public const int Layer23 = 1 << 22;
    public const int Layer24 = 1 << 23;
    public const int Layer25 = 1 << 24;
    public const int Layer26 = 1 << 25;
    public const int Layer27 = 1 << 26;
    public const int Layer28 = 1 << 27;
    public const int Layer29 = 1 << 28;
    public const int Layer30 = 1 << 29;
    /// <summary>
    /// These are masks, not layer numbers: Effects is 1 &lt;&lt; 9 = 512.
    /// </summary>
    public const int Effects = Layer10;
    public const int Terrain = Layer13;
    public const int Player20 = Layer20;
    public const int Player21 = Layer21;
    public const int Player22 = Layer22;
    public const int Player23 = Layer23;
    public const int Player24 = Layer24;
    public const int Player25 = Layer25;
    public const int Player26 = Layer26;
    public const int Player27 = Layer27;
    public const int Player28 = Layer28;
    public const int Player29 = Layer29;
    public const int Player30 = Layer30;

    /// <summary>
    /// The remainder is taken before the shift. 13 gives 1 &lt;&lt; 12 = 4096, the same as Layer13;
    /// 32 gives the sign bit, a negative number; 33 wraps round to bit 0, like Layer1. Zero and
    /// negative numbers give the empty mask.
    /// </summary>
    public static int GetLayerMaskWithIndex(int index) => index < 1 ? 0 : 1 << (index - 1) % 32;
}
