using System.Text.Json;

namespace Server;

/// <summary>The rewards of a match.</summary>
internal sealed class ResultMethods(AccountStore accounts, BattleRooms rooms)
{
    private const int MaxRememberedRewards = 2000;

    /// <summary>The rewards already given, so that a client that missed the response can repeat the request.</summary>
    private readonly Dictionary<(string Room, long Uuid), Rewards> _grantedRewards = [];
    private readonly Queue<(string Room, long Uuid)> _oldestFirst = [];

    public void AddTo(MethodTable methodTable) => methodTable.AddJson<ResultRequest>("room.result", ClaimReward);

    private object ClaimReward(GatewayConnection connection, ResultRequest request)
    {
        rooms.CloseLostConnection(connection.Uuid, request.FallenFrom);
        var claim = (Room: request.Rid ?? "", connection.Uuid);
        if (!_grantedRewards.TryGetValue(claim, out var rewards))
        {
            var canGetResult = rooms.CanGetResult(claim.Room, claim.Uuid);
            if (canGetResult != true)
            {
                // "room": the match still runs without the player, who can ask again later. "gone": it ended too long ago, or the player wasn't in it.
                return new ErrorResponse(canGetResult is null ? "gone" : "room");
            }
            _grantedRewards[claim] = rewards = GrantRewards(claim.Uuid, request.Report);
            _oldestFirst.Enqueue(claim);
            if (_oldestFirst.Count > MaxRememberedRewards)
            {
                _grantedRewards.Remove(_oldestFirst.Dequeue());
            }
        }
        var player = accounts.Find(connection.Uuid)!;
        return new
        {
            // "Gen" stands for what the player has gained in this match, "Multi" for a multiplier.
            GenCoin = rewards.Coins, GenExp = rewards.Experience, ExpMulti = 1, CoinExtra = 0, T1Score = player.SeasonScore, T1ScoreGen = rewards.SeasonScore,
            PassScoreGenNow = 0, BattleBoxCoinGen = 0, Multi = 1, player.Coins, player.Experience,
        };
    }

    /// <summary>Values in the report are limited to what an honest match can give.</summary>
    private Rewards GrantRewards(long uuid, JsonElement report)
    {
        var kills = Math.Clamp(Number("kill"), 0, 50);
        var total = Math.Clamp(Number("total"), 1, RoomReservation.MaxSeats);
        // Players with equal results share a place, but not a rank. Not every client sends both.
        var place = Math.Clamp(Number("place") is > 0 and var sharedPlace ? sharedPlace : Number("rank"), 0, total);
        // The first wins 15, the last loses 15; alone, the score stays the same.
        var score = total < 2 || place == 0 ? 0 : (int)MathF.Round(15 - 30f * (place - 1) / (total - 1));
        var (coins, experience, previousScore) = (10 + 2 * kills, 10, accounts.Find(uuid)!.SeasonScore);
        return new(coins, experience, accounts.Reward(uuid, coins, experience, score).SeasonScore - previousScore);

        int Number(string key) =>
            report.ValueKind == JsonValueKind.Object && report.TryGetProperty(key, out var value)
            && int.TryParse(value.ToString(), out var number)
            ? number : 0;
    }

    private readonly record struct Rewards(int Coins, int Experience, int SeasonScore);

    /// <param name="FallenFrom">The room to which the player has lost the connection. Not every client sends it.</param>
    private sealed record ResultRequest(string? Rid, JsonElement Report, string? FallenFrom);
}
