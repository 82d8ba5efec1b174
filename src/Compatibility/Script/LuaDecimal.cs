namespace Client.Script;

/// <summary>The digits of a number for scripts, counted from 0 at the units.</summary>
public static class LuaDecimal
{
    /// <summary>Negative for a negative number.</summary>
    public static int Get(int num, int pos) => pos > 9 ? 0 : (int)(num / Unit(pos) % 10);

    /// <summary>Returns the number with another digit at this position; 0 if the result is too large.</summary>
    public static int Set(int num, int pos, int target)
    {
        var changed = num + (Math.Clamp(target, 0, 9) * (num < 0 ? -1 : 1) - Get(num, pos)) * Unit(pos);
        return pos > 9 || changed is > int.MaxValue or < int.MinValue ? 0 : (int)changed;
    }

    private static long Unit(int pos)
    {
        var unit = 1L;
        for (var i = 0; i < pos; i++)
        {
            unit *= 10;
        }
        return unit;
    }
}
