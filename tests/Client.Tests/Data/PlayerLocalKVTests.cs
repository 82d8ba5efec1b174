/*
 * Mixes valid writes to one slot file with writes that must be refused, then compares the values,
 * the length of the file and its first bytes. A refused write that still changed something would
 * show in one of them.
 */
using Client.Data;

namespace Client.Tests.Data;

public sealed class PlayerLocalKVTests : GameTest
{
    [Fact]
    public void ValuesHaveFixedPositionsAndTypes()
    {
        // Refused, since there is no value 2 yet.
        PlayerLocalKV.SetInt("Battle", 3, 1);
        PlayerLocalKV.SetInt("Battle", 0, 123456);
        PlayerLocalKV.SetString("Battle", 1, new string('ö', 512));
        PlayerLocalKV.SetBool("Battle", 2, true);
        PlayerLocalKV.SetFloat("Battle", 3, 0.125f);
        PlayerLocalKV.SetString("Battle", 1, "short");
        // In UTF-8 this letter takes two bytes: 512 of them fill the 1024 bytes of a string
        // exactly, while 513 need 1026 and are refused.
        PlayerLocalKV.SetString("Battle", 1, new string('ö', 513));
        PlayerLocalKV.SetString("Battle", 0, "no number");
        PlayerLocalKV.SetInt("Battle", 204, 1);
        PlayerLocalKV.SetInt("../Battle", 0, 1);
        Assert.Equal((123456, "short", true, 0.125f),
            (PlayerLocalKV.GetInt("Battle", 0), PlayerLocalKV.GetString("Battle", 1),
            PlayerLocalKV.GetBool("Battle", 2), PlayerLocalKV.GetFloat("Battle", 3)));
        // Reading a string as a number, or from an unknown name, gives the type's empty value.
        Assert.Equal((0, ""), (PlayerLocalKV.GetInt("Battle", 1), PlayerLocalKV.GetString("Nobody", 0)));
        var file = File.ReadAllBytes(Path.Combine(PlayerLocalKV.GetRoot(), "Battle"));
        // A header of 1024 bytes is followed by the int, the string, the bool and the float. The
        // string keeps its full 1024 bytes even when it is just "short".
        Assert.Equal(1024 + 4 + 1024 + 1 + 4, file.Length);
        Assert.Equal([2, 0, 4, 0, 0, 4, 4, 4, 0, 0, 1, 4, 8, 0, 0, 3, 5, 8, 0, 0], file[..20]);
        Assert.Equal(4, Errors.Count);
    }
}
