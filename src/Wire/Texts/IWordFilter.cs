namespace Wire;

public interface IWordFilter
{
    /// <summary>Adds a word to the list.</summary>
    void AddKey(string? key);

    bool HasBadWord(string text);

    /// <summary>The first listed word in the text, empty when there is none.</summary>
    string FindOne(string text);

    /// <summary>Every listed word in the text, also overlapping ones, sorted by start and then by length.</summary>
    List<string> FindAll(string text);

    /// <summary>The text with the characters of listed words masked; the same text when there is none.</summary>
    string? Replace(string? text, char mask);
}
