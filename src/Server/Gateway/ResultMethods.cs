using System.Text.Json;

namespace Server;

/// <summary>What a match brings its players.</summary>
internal sealed class ResultMethods(Players players, BattleRooms rooms)
{
    private const int MostResults = 2000;

    private readonly HashSet<(string Room, long Uuid)> _rewarded = [];
    private readonly Queue<(string Room, long Uuid)> _oldestRewards = [];

    public void AddTo(Methods methods) => methods.Json<ResultBody>("room.result", Reward);

    /// <summary>What the report says is only taken as far as an honest match could go.</summary>
    private object Reward(GatewayLink link, ResultBody body)
    {
        if (body.Rid is null || !rooms.HasPlayed(body.Rid, link.Uuid) || !_rewarded.Add((body.Rid, link.Uuid)))
        {
            return new Refusal("room");
        }
        _oldestRewards.Enqueue((body.Rid, link.Uuid));
        if (_oldestRewards.Count > MostResults)
        {
            _rewarded.Remove(_oldestRewards.Dequeue());
        }
        var kills = Math.Clamp(Number("kill"), 0, 50);
        var total = Math.Clamp(Number("total"), 1, RoomPlan.MostSeats);
        // Equals share a place, but not a rank. Not every program tells both.
        var place = Math.Clamp(Number("place") is > 0 and var shared ? shared : Number("rank"), 0, total);
        var coins = 10 + 2 * kills;
        // The best of four wins 15, the last loses 15; alone there is nothing to win.
        var score = total < 2 || place == 0 ? 0 : (int)MathF.Round(15 - 30f * (place - 1) / (total - 1));
        var before = players.Find(link.Uuid)!.Score;
        var player = players.Reward(link.Uuid, coins, 10, score);
        return new
        {
            GenCoin = coins, GenExp = 10, ExpMulti = 1, CoinExtra = 0, T1Score = player.Score, T1ScoreGen = player.Score - before,
            PassScoreGenNow = 0, BattleBoxCoinGen = 0, Multi = 1, player.Coins, player.Experience,
        };

        int Number(string key) =>
            body.Report.ValueKind == JsonValueKind.Object && body.Report.TryGetProperty(key, out var value)
            && int.TryParse(value.ToString(), out var number)
            ? number : 0;
    }

    private sealed record ResultBody(string? Rid, JsonElement Report);
}
