using System.Runtime.InteropServices;

namespace Client.Tests.Drawing;

/// <summary>What the whole window shows. Points are pixels from the lower left corner.</summary>
public sealed class Picture(byte[] pixels)
{
    public Color this[int x, int y] => MemoryMarshal.Cast<byte, Color32>(pixels)[y * Screen.width + x];

    /// <summary>The same for the whole window, where a part of the pixels is enough.</summary>
    public static float GetShareOfAll(Func<int, int, bool> isTrue) => GetShare(new(0, 0, Screen.width, Screen.height), isTrue, step: 7);

    /// <summary>The share of an area's pixels for which a condition is true.</summary>
    public static float GetShare(Rect area, Func<int, int, bool> isTrue, int step = 1)
    {
        var (count, all) = (0, 0);
        for (var y = Math.Max(0, (int)area.yMin); y < Math.Min(Screen.height, area.yMax); y += step)
        {
            for (var x = Math.Max(0, (int)area.xMin); x < Math.Min(Screen.width, area.xMax); x += step)
            {
                (count, all) = (count + (isTrue(x, y) ? 1 : 0), all + 1);
            }
        }
        return (float)count / all;
    }
}
