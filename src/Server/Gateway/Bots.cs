namespace Server;

/// <summary>Makes up the bots of a match. All clients get the same names and looks.</summary>
internal sealed class Bots(IReadOnlyList<string> names, int kindCount, Random random)
{
    /// <summary>Players' accounts have higher ids.</summary>
    private const int MaxBotUuid = 999_999;
    public const int ColorCount = 7;

    /// <summary>The number of the portrait that the game shows in the bot's color.</summary>
    private const int DefaultPortrait = 0;

    /// <summary>An id for each of the bots with these colors. The color follows from the id, so all clients show the same one.</summary>
    public IEnumerable<long> CreateUuidsForColors(IEnumerable<byte> colors) =>
        colors.Select(color => (long)random.Next(1, MaxBotUuid / ColorCount) * ColorCount + color - 1);

    /// <summary>
    /// A profile for each bot's seat, its values in the order in which scripts hand them to the game: seat, id, portrait, two names, sex, level, rating,
    /// achievements, color, whether the outfit is temporary, outfit, kind of bot.
    /// </summary>
    /// <param name="score">The rating of a player in the room, to which the bots' ratings are similar.</param>
    public object[][] CreateProfiles(ReservedRoom room, int score)
    {
        // Seeded by the room, so that all clients get the same names and kinds of bots.
        var roomRandom = new Random(StringComparer.Ordinal.GetHashCode(room.Rid));
        var shuffledNames = names.OrderBy(_ => roomRandom.Next()).ToArray();
        return [.. room.Seats.Where(static seat => seat.IsBot).Select((seat, i) =>
        {
            var name = shuffledNames.Length > 0 ? shuffledNames[i % shuffledNames.Length] : $"Bot {seat.Id}";
            return new object[]
            {
                seat.Id, seat.Uuid, DefaultPortrait, name, name, roomRandom.Next(1, 3), 1 + roomRandom.Next(score / 100 + 3),
                Math.Max(0, score + roomRandom.Next(-50, 51)),
                "", 1 + seat.Uuid % ColorCount, false, "", 1 + roomRandom.Next(kindCount),
            };
        })];
    }
}
