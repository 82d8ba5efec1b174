namespace Client.Data;

/// <summary>The names of bots in matches without a room.</summary>
public sealed class ConfigBotNames : ConfigBase
{
    public string[] names = [];

    /// <summary>Returns this many different names, in random order.</summary>
    public string[] Pick(int count)
    {
        var left = names.ToList();
        var picked = new string[count];
        for (var i = 0; i < count; i++)
        {
            var next = left.Count > 0 ? Random.Range(0, left.Count) : 0;
            picked[i] = left.ElementAtOrDefault(next) ?? $"Bot {i + 1}";
            left.Remove(picked[i]);
        }
        return picked;
    }
}
