using System.Text.Json;

namespace Server;

/// <summary>The rewards of a match.</summary>
internal sealed class ResultMethods(Players players, BattleRooms rooms)
{
    private const int MostResults = 2000;

    /// <summary>The rewards already given, so that a client that missed the answer can ask again.</summary>
    private readonly Dictionary<(string Room, long Uuid), Gains> _given = [];
    private readonly Queue<(string Room, long Uuid)> _oldest = [];

    public void AddTo(MethodTable methodTable) => methodTable.Json<ResultBody>("room.result", Reward);

    private object Reward(GatewayConnection connection, ResultBody body)
    {
        rooms.CloseLostConnection(connection.Uuid, body.FallenFrom);
        var match = (Room: body.Rid ?? "", connection.Uuid);
        if (!_given.TryGetValue(match, out var gains))
        {
            var mayHear = rooms.MayHearResult(match.Room, match.Uuid);
            if (mayHear != true)
            {
                // A client that is told that the match is still running asks again later.
                return new ErrorResponse(mayHear is null ? "gone" : "room");
            }
            _given[match] = gains = Give(match.Uuid, body.Report);
            _oldest.Enqueue(match);
            if (_oldest.Count > MostResults)
            {
                _given.Remove(_oldest.Dequeue());
            }
        }
        var player = players.Find(connection.Uuid)!;
        return new
        {
            GenCoin = gains.Coins, GenExp = gains.Experience, ExpMulti = 1, CoinExtra = 0, T1Score = player.Score, T1ScoreGen = gains.Score,
            PassScoreGenNow = 0, BattleBoxCoinGen = 0, Multi = 1, player.Coins, player.Experience,
        };
    }

    /// <summary>Values in the report are limited to what an honest match can give.</summary>
    private Gains Give(long uuid, JsonElement report)
    {
        var kills = Math.Clamp(Number("kill"), 0, 50);
        var total = Math.Clamp(Number("total"), 1, RoomSettings.MostSeats);
        // Players with equal results share a place, but not a rank. Not every client sends both.
        var place = Math.Clamp(Number("place") is > 0 and var shared ? shared : Number("rank"), 0, total);
        // The best of four wins 15, the last loses 15; alone there is nothing to win.
        var score = total < 2 || place == 0 ? 0 : (int)MathF.Round(15 - 30f * (place - 1) / (total - 1));
        var (coins, experience, before) = (10 + 2 * kills, 10, players.Find(uuid)!.Score);
        return new(coins, experience, players.Reward(uuid, coins, experience, score).Score - before);

        int Number(string key) =>
            report.ValueKind == JsonValueKind.Object && report.TryGetProperty(key, out var value)
            && int.TryParse(value.ToString(), out var number)
            ? number : 0;
    }

    private readonly record struct Gains(int Coins, int Experience, int Score);

    /// <param name="FallenFrom">The room to which the player has lost the connection. Not every client sends it.</param>
    private sealed record ResultBody(string? Rid, JsonElement Report, string? FallenFrom);
}
