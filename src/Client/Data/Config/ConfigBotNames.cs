namespace Client.Data;

/// <summary>The names that bots can get.</summary>
public sealed class ConfigBotNames : ConfigBase
{
    public string[] names = [];

    /// <summary>Returns this many different names, in random order.</summary>
    public string[] Pick(int count)
    {
        var remaining = names.ToList();
        var picked = new string[count];
        for (var i = 0; i < count; i++)
        {
            var next = remaining.Count > 0 ? Random.Range(0, remaining.Count) : 0;
            picked[i] = remaining.ElementAtOrDefault(next) ?? $"Bot {i + 1}";
            remaining.Remove(picked[i]);
        }
        return picked;
    }
}
