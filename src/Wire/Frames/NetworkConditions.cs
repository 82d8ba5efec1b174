namespace Wire;

/// <summary>Simulates a bad connection, for testing. Applies only to what this end sends.</summary>
/// <param name="Loss">The share of messages that get lost, or on a stream come late.</param>
public readonly record struct NetworkConditions(TimeSpan Delay, TimeSpan Jitter, double Loss)
{
    public bool IsPerfect => Delay <= TimeSpan.Zero && Jitter <= TimeSpan.Zero && Loss <= 0;

    /// <summary>Parses milliseconds and percent, like "100,30,5"; "100" means "100,0,0". An invalid text throws a <see cref="FormatException"/>.</summary>
    public static NetworkConditions Parse(string text)
    {
        var parts = text.Split(',').Select(part =>
            double.TryParse(part, System.Globalization.CultureInfo.InvariantCulture, out var number) && number is >= 0 and < 1e9
                ? number : throw new FormatException($"\"{text}\" must be delay and jitter in milliseconds and loss in percent, like 100,30,5.")).ToArray();
        return new NetworkConditions(At(0), At(1), parts.Length > 2 ? parts[2] / 100 : 0);

        TimeSpan At(int i) => TimeSpan.FromMilliseconds(parts.Length > i ? parts[i] : 0);
    }
}
