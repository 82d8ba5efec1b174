using System.Collections;

namespace EngineApi.Lua;

/// <summary>
/// Checks everything that sandboxed scripts pass to the host: strings, tables, numbers. Whatever it accepts is small enough for all loops in host
/// code, and not too deeply nested for recursion there.
/// </summary>
internal sealed class LuaInputValidator
{
    private const int LongestText = 1 << 20;

    /// <summary>The total for one call, since scripts can pass the same string many times.</summary>
    private const int MostText = 4 << 20;

    private const int MostEntries = 100_000;
    private const int DeepestRecord = 100;

    private int _text;

    public void BeginCall() => _text = 0;

    public void TakeText(int length)
    {
        _text += length;
        if (length > LongestText || _text > MostText)
        {
            throw new LuaException("string too long");
        }
    }

    public void TakeEntries(long count)
    {
        if (count > MostEntries)
        {
            throw new LuaException("table too long");
        }
    }

    /// <summary>
    /// Checks everything but plain strings and numbers, also what they have got from the host. A dictionary or list may contain others that were passed
    /// earlier, and each of them many times.
    /// </summary>
    public void TakeThing(object? thing)
    {
        var (entries, text) = (0, 0L);
        if (thing is IDictionary or IList<object?>)
        {
            Weigh(thing, 1);
        }

        void Weigh(object? value, int depth)
        {
            text += (value as string)?.Length ?? 0;
            if (++entries > MostEntries || text > MostText || depth > DeepestRecord)
            {
                throw new LuaException("table too large");
            }
            if (value is IDictionary inner)
            {
                foreach (DictionaryEntry entry in inner)
                {
                    Weigh(entry.Key, depth);
                    Weigh(entry.Value, depth + 1);
                }
            }
            else if (value is IList<object?> list)
            {
                foreach (var item in list)
                {
                    Weigh(item, depth + 1);
                }
            }
        }
    }

    public void TakeNumber(double number)
    {
        if (!double.IsFinite(number))
        {
            throw new LuaException($"number must not be NaN or infinite");
        }
    }
}
