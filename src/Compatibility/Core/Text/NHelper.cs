using System.Globalization;

namespace Client.Core;

/// <summary>Reads the values in the scripts' configuration tables, which are numbers and lists in texts.</summary>
public static class NHelper
{
    public static string ParseObjectToString(object? value) =>
        System.Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    /// <summary>0 for an empty text; a text that is no number is an error.</summary>
    public static int ParseInt(string? lineData) =>
        string.IsNullOrEmpty(lineData) ? 0 : int.Parse(lineData, CultureInfo.InvariantCulture);

    /// <summary>0 for a blank text; a text that is no number is an error.</summary>
    public static float ParseFloat(string? lineData) =>
        string.IsNullOrWhiteSpace(lineData) ? 0 : float.Parse(lineData, NumberStyles.Float, CultureInfo.InvariantCulture);

    public static bool ParseBool(string? lineData) => ParseInt(lineData) != 0;

    // Only the first character of a delimiter counts, and empty pieces stay.

    public static string[] ToStringArray(string dataStr, string delim) => dataStr.Split(delim[0]);

    public static bool[] ToBoolArray(string dataStr, string delim) =>
        Array.ConvertAll(dataStr.Split(delim[0]), ParseBool);

    /// <summary>A piece that is no number reads as 0.</summary>
    public static int[] ToIntArray(string dataStr, string delim) =>
        dataStr == "" ? [] : Array.ConvertAll(dataStr.Split(delim[0]), static piece =>
            int.TryParse(piece, CultureInfo.InvariantCulture, out var number) ? number : 0);

    /// <summary>The numbers multiplied by the rate; a piece that is no number is an error.</summary>
    public static float[] ToFloatArray(string? dataStr, string delim, float rate) =>
        string.IsNullOrEmpty(dataStr) ? [] : Array.ConvertAll(dataStr.Split(delim[0]), piece =>
            float.Parse(piece, NumberStyles.Float, CultureInfo.InvariantCulture) * rate);

    public static Vector3 ToVector3(string? dataStr, Vector3 defaultVector) =>
        ToFloatArray(dataStr, ",", 1) is [var x, var y, var z, ..] ? new Vector3(x, y, z) : defaultVector;

    /// <summary>Rows separated by ";" of numbers separated by ",".</summary>
    public static int[][] ToIntTable(string dataStr) =>
        Array.ConvertAll(dataStr.Split(';'), static row => ToIntArray(row, ","));

    /// <summary>Points "x,y" of whole numbers, separated by ";".</summary>
    public static Vector2[] ToVector2Array(string dataStr) =>
        Array.ConvertAll(dataStr.Split(';'), static item =>
        {
            var pieces = item.Split(',');
            return new Vector2(
                int.Parse(pieces[0], CultureInfo.InvariantCulture), int.Parse(pieces[1], CultureInfo.InvariantCulture));
        });
}
