/*
 * Parses the text of a setting by the type of its member. Read looks for a registered reader
 * first, then handles enums and primitive types, and throws a FormatException for the rest. Lists
 * go another way: the caller checks IsList, collects the items in the list from MakeList and
 * passes it to FinishList, which makes an array if the member needs one. Errors are thrown, and
 * TemplateBuilder logs them with the line.
 */
using System.Collections;
using System.Globalization;

namespace EngineApi;

/// <summary>Converts the texts in a template to values of the members' types.</summary>
public static class TemplateValues
{
    /// <summary>
    /// Quotes are optional for strings, but only quoted text turns \n into a line break. "is var n"
    /// always matches and just names the parsed array, so the default values are never used.
    /// Rotations are three Euler angles.
    /// </summary>
    private static readonly Dictionary<Type, Func<string, object?>> s_readers = new()
    {
        [typeof(string)] = text => text is ['"', .. var inner, '"'] ? inner.Replace("\\n", "\n") : text,
        [typeof(MethodName)] = static text => MethodName.FromScript(text),
        [typeof(bool)] = text => text switch
        {
            "true" or "yes" => true,
            "false" or "no" => false,
            _ => throw new FormatException($"\"{text}\" is neither true nor false"),
        },
        [typeof(Vector2)] = text => ParseNumbers(text, 2) is var n ? new Vector2(n[0], n[1]) : default,
        [typeof(Vector3)] = text => ParseNumbers(text, 3) is var n ? new Vector3(n[0], n[1], n[2]) : default,
        [typeof(Vector4)] = text => ParseNumbers(text, 4) is var n ? new Vector4(n[0], n[1], n[2], n[3]) : default,
        [typeof(Quaternion)] = text => ParseNumbers(text, 3) is var n ? Quaternion.Euler(n[0], n[1], n[2]) : default,
        [typeof(Rect)] = text => ParseNumbers(text, 4) is var n ? new Rect(n[0], n[1], n[2], n[3]) : default,
        [typeof(Color)] = ReadColor,
        [typeof(AnimationCurve)] = ReadCurve,
    };

    /// <summary>Registers a function that parses another type, for example an asset by its content path.</summary>
    public static void Register<T>(Func<string, T?> read) => s_readers[typeof(T)] = text => read(text);

    /// <summary>
    /// Doesn't unwrap nullable types, so callers pass the underlying type; Read unwraps them
    /// itself.
    /// </summary>
    internal static bool CanRead(Type type) => s_readers.ContainsKey(type) || type.IsEnum || type.IsPrimitive || type == typeof(decimal);

    internal static object? Read(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (s_readers.TryGetValue(type, out var read))
        {
            return read(text);
        }
        if (type.IsEnum)
        {
            // Flags are written "A|B", while Enum.Parse expects "A,B". An unknown name throws an
            // ArgumentException.
            return Enum.Parse(type, text.Replace('|', ','), ignoreCase: true);
        }
        if (type.IsPrimitive)
        {
            // The invariant culture makes "0.5" mean the same on every machine.
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        throw new FormatException($"a {type.Name} can't be parsed from text");
    }

    internal static IList MakeList(Type type, out Type itemType)
    {
        // Relies on IsList: another type might have no generic argument to take.
        itemType = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        // Even for arrays this is a List<>, since the number of items isn't known yet.
        return (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType))!;
    }

    internal static object FinishList(Type type, IList items)
    {
        if (!type.IsArray)
        {
            return items;
        }
        var array = Array.CreateInstance(type.GetElementType()!, items.Count);
        items.CopyTo(array, 0);
        return array;
    }

    internal static bool IsList(Type type) =>
        type.IsArray || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

    private static float[] ParseNumbers(string text, int count)
    {
        // "0 3 0", "0,3,0" and "0, 3, 0" are the same. A comma is never a decimal sign: "0,5 1 2"
        // has four parts and fails as a Vector3.
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length != count)
        {
            throw new FormatException($"expected {count} numbers, not \"{text}\"");
        }
        return Array.ConvertAll(parts, ParseNumber);
    }

    private static float ParseNumber(string text)
    {
        var value = float.Parse(text, CultureInfo.InvariantCulture);
        // float.Parse accepts "NaN" and turns "1e99" into infinity, so both have to be refused
        // here.
        return float.IsFinite(value) ? value : throw new FormatException($"\"{text}\" is not a finite number");
    }

    private static object ReadColor(string text)
    {
        if (ColorUtility.TryParseHtmlString(text, out var color))
        {
            return color;
        }
        // Reached only if the text is no HTML color. Three or four numbers are taken as they are,
        // without a limit to their range: "2 0 0" is accepted.
        return text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries) switch
        {
            [var r, var g, var b] => new Color(ParseNumber(r), ParseNumber(g), ParseNumber(b)),
            [var r, var g, var b, var a] => new Color(ParseNumber(r), ParseNumber(g), ParseNumber(b), ParseNumber(a)),
            _ => throw new FormatException($"\"{text}\" is not a color"),
        };
    }

    // "0 0, 0.5 1, 1 0": time and value of each point, straight lines between them.
    private static object ReadCurve(string text) =>
        AnimationCurve.Polyline([.. text.Split(',').Select(point => ParseNumbers(point, 2)).Select(point => (point[0], point[1]))]);
}
