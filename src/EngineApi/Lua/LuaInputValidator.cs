using System.Collections;

namespace EngineApi.Lua;

/// <summary>
/// Checks the strings, tables and numbers that sandboxed scripts pass to the host. Texts and tables that it accepts are short enough for loops in host
/// code, and not too deeply nested for recursion there.
/// </summary>
internal sealed class LuaInputValidator
{
    private const int MaxTextLength = 1 << 20;

    /// <summary>The total for one call, since scripts can pass the same string many times.</summary>
    private const int MaxTotalTextLength = 4 << 20;

    private const int MaxEntries = 100_000;
    private const int MaxDepth = 100;

    private int _textLength;

    public void ResetTextLength() => _textLength = 0;

    public void ValidateTextLength(int length)
    {
        _textLength += length;
        if (length > MaxTextLength || _textLength > MaxTotalTextLength)
        {
            throw new LuaException("string too long");
        }
    }

    public void ValidateCount(long count)
    {
        if (count > MaxEntries)
        {
            throw new LuaException("table too long");
        }
    }

    /// <summary>
    /// Checks dictionaries and lists of objects, including those that scripts have got from the host. Each dictionary or list inside may have
    /// passed an earlier check on its own, and may be there many times.
    /// </summary>
    public void ValidateValue(object? root)
    {
        var (entries, textLength) = (0, 0L);
        if (root is IDictionary or IList<object?>)
        {
            Visit(root, 1);
        }

        void Visit(object? value, int depth)
        {
            textLength += (value as string)?.Length ?? 0;
            if (++entries > MaxEntries || textLength > MaxTotalTextLength || depth > MaxDepth)
            {
                throw new LuaException("table too large");
            }
            if (value is IDictionary inner)
            {
                foreach (DictionaryEntry entry in inner)
                {
                    Visit(entry.Key, depth);
                    Visit(entry.Value, depth + 1);
                }
            }
            else if (value is IList<object?> list)
            {
                foreach (var item in list)
                {
                    Visit(item, depth + 1);
                }
            }
        }
    }

    public void ValidateNumber(double number)
    {
        if (!double.IsFinite(number))
        {
            throw new LuaException($"number must not be NaN or infinite");
        }
    }
}
