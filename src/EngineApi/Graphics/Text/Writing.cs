using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>Arabic, Hebrew and their relatives run from right to left, and many of their letters are written together.</summary>
internal static class Writing
{
    private const char Lam = 'ل';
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

    /// <summary>0 for what runs from left to right, 1 for the other way, 2 for numbers and foreign words within that.</summary>
    private static int[] Depths(ReadOnlySpan<int> letters)
    {
        var line = 0;
        foreach (var letter in letters)
        {
            if (DirectionOf(letter) is not 0 and var first)
            {
                line = first < 0 ? 1 : 0;
                break;
            }
        }
        var depths = new int[letters.Length];
        var (last, open) = (line, 0);
        for (var i = 0; i < depths.Length; i++)
        {
            var direction = DirectionOf(letters[i]);
            if (i > 0 && open == i && IsMark(letters[i]))
            {
                (depths[i], open) = (depths[i - 1], i + 1);
            }
            else if (direction == 0 && IsDigit(letters[i]))
            {
                // Numbers go with the words before them.
                depths.AsSpan(open, i - open).Fill(last);
                (depths[i], open) = (last == 0 ? 0 : 2, i + 1);
            }
            else if (direction != 0)
            {
                var depth = direction < 0 ? 1 : line * 2;
                // What is between two words of one kind belongs to them.
                depths.AsSpan(open, i - open).Fill(depth == last ? depth : line);
                (depths[i], last, open) = (depth, depth, i + 1);
            }
        }
        depths.AsSpan(open).Fill(line);
        return depths;
    }

    /// <summary>1 to the right, -1 to the left, 0 for what has no way of its own.</summary>
    private static int DirectionOf(int letter) => IsRightToLeft(letter) ? -1 : Rune.IsValid(letter) && Rune.IsLetter(new Rune(letter)) ? 1 : 0;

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
