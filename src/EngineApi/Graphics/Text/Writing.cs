using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>Arabic, Hebrew and their relatives run from right to left, and many of their letters are written together.</summary>
internal static class Writing
{
    private const char Stretch = 'ـ';

    /// <summary>Each stands beside the one that it becomes.</summary>
    private const string Brackets = "()[]{}<>«»（）【】《》";

    /// <summary>Takes the place of a letter that went into the one before it.</summary>
    private const char Nothing = '\u200B';

    /// <summary>A letter, or lam and an alef, with its forms: at the end, at the beginning and in the middle of what is written together.</summary>
    private static readonly Lazy<Dictionary<(char Letter, char Next), string>> s_forms = new(Read);

    /// <summary>Few texts have such letters, so one look at each text is all that most cost.</summary>
    public static bool HasRightToLeft(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\u0590', '\u08FF')
        || text.ContainsAnyInRange('\uFB1D', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC');

    public static bool IsRightToLeft(int letter) => letter is >= 0x0590 and <= 0x08FF or >= 0xFB1D and <= 0xFDFF or >= 0xFE70 and <= 0xFEFC && !IsDigit(letter);

    /// <summary>How a letter looks beside its neighbours.</summary>
    public static char FormOf(ReadOnlySpan<char> text, int at)
    {
        var (letter, before, after) = (text[at], Neighbour(text, at, -1), Neighbour(text, at, 1));
        if (s_forms.Value.ContainsKey((before, letter)))
        {
            return Nothing;
        }
        var isJoined = GoesOn(before) && FormsOf(letter).Length > 0;
        if (after != default && s_forms.Value.TryGetValue((letter, after), out var both))
        {
            return both[isJoined ? 1 : 0];
        }
        return (isJoined, GoesOn(letter) && (FormsOf(after).Length > 0 || after == Stretch)) switch
        {
            (true, true) => FormsOf(letter)[2],
            (false, true) when letter != Stretch => FormsOf(letter)[1],
            (true, false) => FormsOf(letter)[0],
            _ => letter,
        };
    }

    /// <summary>The text as it stands on a line, for whoever writes one letter after the other from left to right.</summary>
    public static string Arrange(string text)
    {
        if (!HasRightToLeft(text))
        {
            return text;
        }
        var letters = new List<int>();
        for (var at = 0; at < text.Length; at++)
        {
            letters.Add(at + 1 < text.Length && char.IsSurrogatePair(text, at) ? char.ConvertToUtf32(text, at++) : FormOf(text, at));
        }
        var arranged = new StringBuilder();
        foreach (var place in Order(CollectionsMarshal.AsSpan(letters)))
        {
            arranged.Append(Rune.IsValid(letters[place]) ? new Rune(letters[place]) : Rune.ReplacementChar);
        }
        return arranged.ToString();
    }

    /// <summary>Which letter of a line stands first from the left, which second... Brackets turn round with what is in them.</summary>
    public static int[] Order(Span<int> letters)
    {
        var depths = Depths(letters);
        var marks = new bool[letters.Length];
        for (var i = 0; i < letters.Length; i++)
        {
            marks[i] = depths[i] == 1 && IsMark(letters[i]);
            if (depths[i] == 1 && letters[i] <= char.MaxValue && Brackets.IndexOf((char)letters[i]) is >= 0 and var bracket)
            {
                letters[i] = Brackets[bracket ^ 1];
            }
        }
        int[] order = [.. Enumerable.Range(0, letters.Length)];
        Reverse(order, place => depths[place] == 2, 0);
        Reverse(order, place => depths[place] > 0, 0);
        // Marks stay behind the letter that they belong to.
        Reverse(order, place => marks[place], 1);
        return order;
    }

    /// <summary>Turns each row of such letters round, and as many behind it with them.</summary>
    private static void Reverse(int[] order, Func<int, bool> isPart, int behind)
    {
        for (var from = 0; from < order.Length; from++)
        {
            var to = from;
            while (to < order.Length && isPart(order[to]))
            {
                to++;
            }
            if (to > from)
            {
                to = Math.Min(to + behind, order.Length);
                order.AsSpan(from, to - from).Reverse();
                from = to - 1;
            }
        }
    }

    /// <summary>
    /// 0 for what runs from left to right, as a line does: names stand among our own words. 1 for the other way, 2 for numbers within that.
    /// </summary>
    private static int[] Depths(ReadOnlySpan<int> letters)
    {
        var depths = new int[letters.Length];
        // Behind the last letter that runs from right to left, while nothing of the other kind has followed.
        int? open = null;
        for (var i = 0; i < depths.Length; i++)
        {
            if (IsRightToLeft(letters[i]))
            {
                // What is between two such words belongs to them.
                for (var between = open ?? i; between < i; between++)
                {
                    depths[between] = IsNumberPart(letters, between) ? 2 : 1;
                }
                (depths[i], open) = (1, i + 1);
            }
            else if (Rune.IsValid(letters[i]) && new Rune(letters[i]) is var rune && (Rune.IsLetter(rune) || Rune.IsSymbol(rune)))
            {
                open = null;
            }
        }
        return depths;
    }

    private static bool IsNumberPart(ReadOnlySpan<int> letters, int at) =>
        IsDigit(letters[at]) || letters[at] is '.' or ',' or ':' && IsDigit(letters[at - 1]) && IsDigit(letters[at + 1]);

    private static bool IsDigit(int letter) => Rune.IsValid(letter) && Rune.IsDigit(new Rune(letter));

    private static bool IsMark(int letter) => Rune.IsValid(letter) && Rune.GetUnicodeCategory(new Rune(letter)) == UnicodeCategory.NonSpacingMark;

    private static bool GoesOn(char letter) => letter == Stretch || FormsOf(letter).Length == 3;

    private static string FormsOf(char letter) => s_forms.Value.GetValueOrDefault((letter, default), "");

    private static char Neighbour(ReadOnlySpan<char> text, int at, int step)
    {
        do
        {
            at += step;
        }
        while (at >= 0 && at < text.Length && IsMark(text[at]));
        return at >= 0 && at < text.Length ? text[at] : default;
    }

    private static Dictionary<(char Letter, char Next), string> Read()
    {
        var forms = new Dictionary<(char, char), string>();
        using var stream = new StreamReader(typeof(Writing).Assembly.GetManifestResourceStream("Joins.txt")!);
        while (stream.ReadLine() is { } line)
        {
            var parts = line.Split(' ', 2);
            forms.Add((parts[0][0], parts[0].Length > 1 ? parts[0][1] : default), parts.Length > 1 ? parts[1].Replace(" ", "") : "");
        }
        return forms;
    }
}
