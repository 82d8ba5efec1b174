using System.Collections.Immutable;
using Client.Data;
using Server;

namespace Client.Modes;

/// <summary>A private room inside this process, for a player who is alone: bots have the other seats.</summary>
internal static class SoloRoom
{
    private const long FirstBotId = 1001;

    /// <summary>The minimum number of levels before a boss. Shorter matches have none.</summary>
    private const int MinLevelsBeforeBoss = 3;

    /// <summary>The length of a match in which players have lives (hearts); the black hole appears toward its end.</summary>
    private static readonly TimeSpan s_brawlTime = TimeSpan.FromMinutes(2.5);

    /// <summary>The account id of a player who hasn't logged in. Bots have other ids.</summary>
    private const long AnonymousId = 1_000_000;

    public static (InProcessRooms Rooms, ReservedRoom Room) Reserve(MatchSetup setup)
    {
        if (StaticData.luuid <= 0)
        {
            StaticData.SetUUID($"{AnonymousId}");
        }
        var rooms = new InProcessRooms(new ServerOptions { Levels = GameLevels.GetServerLevels(), Clock = new GameClock() });
        var mode = setup.Mode;
        var maxBots = mode.Seats - 1;
        var chosenBots = setup.Bots - (setup.OnlyWatch ? 1 : 0);
        var bots = mode.HasTeams ? maxBots : Math.Clamp(chosenBots, 0, maxBots);
        var hasHearts = mode.Hearts > 0;
        var random = new System.Random(Random.Range(0, int.MaxValue));
        var reservation = new RoomReservation(mode.RoomKind,
            [new PlannedSeat(StaticData.luuid), .. Enumerable.Range(0, bots).Select(i => new PlannedSeat(FirstBotId + i, IsBot: true))])
        {
            Levels = setup.Level > 0 ? [setup.Level] : null,
            MaxLevels = hasHearts ? 0 : GameLevels.HasBoss(setup.Level) ? 1 : setup.Rounds,
            TimeLimit = hasHearts ? s_brawlTime : TimeSpan.Zero,
            Boss = setup.Level > 0 || setup.Rounds < MinLevelsBeforeBoss ? BossLevelKind.None : mode.PickBossKind(random),
            Random = random,
            RecentLevels = RecentLevels.All,
        };
        var room = rooms.Rooms.Reserve(reservation) ?? throw new InvalidOperationException("There is no level to play.");
        return (rooms, room);
    }

    public static ImmutableDictionary<int, AIPlayerStaticData> DescribeBots(ReservedRoom room, int botKind, bool isPlayerFighting)
    {
        ReservedSeat[] bots = [.. room.Seats.Where(static seat => seat.IsBot)];
        var names = ConfigLoader.ins?.GetConfig<ConfigBotNames>()?.Pick(bots.Length) ?? [];
        int[] kinds = botKind > 0 ? [botKind] : BotDifficulty.GetBotKinds(isPlayerFighting);
        // The bots' skills depend on their order: without shuffling, the best one would always have the same color.
        byte[] colors = [.. FighterColors.ChooseForBots([StaticData.colorId], bots.Length).OrderBy(static _ => Random.value)];
        return bots.Select((seat, i) => new AIPlayerStaticData
        {
            id_in_room = seat.Id, uuid = seat.Uuid, base_info_name = names.ElementAtOrDefault(i) ?? "Bot", characterName = names.ElementAtOrDefault(i) ?? "Bot",
            base_info_lv = 1, base_info_color_id = colors[i], aiIndex = kinds[(bots.Length - 1 - i) % kinds.Length],
        }).ToImmutableDictionary(static bot => bot.id_in_room);
    }

    /// <summary>The game's time, so that the room pauses with the game.</summary>
    private sealed class GameClock : TimeProvider
    {
        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override long GetTimestamp() => TimeSpan.FromSeconds(Time.time).Ticks;
    }
}
