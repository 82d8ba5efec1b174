using System.Security.Cryptography;

namespace Server;

/// <summary>Accounts: logging in, changing one's profile and reading those of others.</summary>
/// <param name="isLocal">Whether the sender of a token sits at this machine.</param>
internal sealed class PlayerMethods(
    Players players, People people, Quota newAccounts, PlayerTexts texts, BattleRooms rooms, Func<GatewayConnection, object> chatEntry, Func<LoginToken,
        bool> isLocal, Updates updates)
{
    private const string InHub = "hub";
    private const string InBattle = "battle";
    private const int MostLooks = 10;
    private const string TrustLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    /// <summary>Where players can be who are in none of our rooms: a match against bots needs none.</summary>
    private static readonly string[] s_places = [InHub, InBattle, "busy"];

    public void AddTo(MethodTable methodTable)
    {
        methodTable.Json<QuestionBody>("player.question", (connection, body) =>
        {
            connection.Route = ServerRoute.Parse(body.Route) ?? connection.Route;
            return new { Question = connection.Question, Store = players.StoreId };
        }, needsLogin: false);
        methodTable.Json<LoginBody>("player.login", Login, needsLogin: false);
        methodTable.Json<PingBody>("player.ping", static (connection, body) =>
        {
            connection.Whereabouts = s_places.Contains(body.Place) ? body.Place! : InHub;
            return new Nothing();
        }, needsLogin: false);
        methodTable.Json<ProfileChanges>("player.save", Save);
        methodTable.Json<LookBody>("player.look", (_, body) =>
            new { Players = (body.Uuids ?? []).Take(MostLooks).Select(players.Find).OfType<Player>().Select(static player => player.ToOthers()).ToArray() });
        methodTable.Json<Nothing>("player.list", (connection, _) =>
            new { Players = people.All.Where(uuid => uuid != connection.Uuid).Select(players.Find).OfType<Player>().Select(Describe).ToArray() });
        methodTable.Flat("activity.seasonal_dumping_kill_one", CountKill);
    }

    private object Login(GatewayConnection connection, LoginBody body)
    {
        if (LoginToken.Read(body.Token, connection.Question, connection.Route.ToString()) is not { } token)
        {
            return new ErrorResponse("token");
        }
        var uuid = players.Owner(token.Key);
        if (connection.Uuid != 0 && connection.Uuid != uuid)
        {
            // Whatever the first account on this connection waits for would have no owner any more.
            return new ErrorResponse("token");
        }
        people.Leave(connection);
        connection.IsLocal = isLocal(token);
        if (people.Find(uuid) is { } before)
        {
            // The connection was lost, or the player has another window. Either way the account keeps its slot.
            people.Leave(before);
            before.Push("bye", new { Why = "elsewhere" });
        }
        if (!people.TryTakePlace(connection, uuid) || uuid == 0 && !newAccounts.TryTake(connection.Requester))
        {
            people.Leave(connection);
            return new ErrorResponse("full");
        }
        var player = players.Login(token.Key, connection.Remote, () => new Profile { Name = texts.NameOf(body.Name) });
        var trust = RandomNumberGenerator.GetString(TrustLetters, 32);
        connection.Login(player.Uuid, trust);
        people.Enter(connection);
        // In the background, so that other requests don't wait for it.
        Task.Run(() => WireLog.Guard("updates", () => updates.NoteLeftBehind(player.Uuid, body.LeftBehind)));
        return new { player.Uuid, Trust = trust, Profile = player.ToOwner(), Chat = chatEntry(connection), Store = players.StoreId };
    }

    private object Save(GatewayConnection connection, ProfileChanges changes)
    {
        players.Save(connection.Uuid, players.Find(connection.Uuid)!.Profile.With(changes, texts));
        return new { Profile = players.Find(connection.Uuid)!.ToOwner() };
    }

    private object Describe(Player player)
    {
        var room = rooms.RoomOf(player.Uuid);
        return new
        {
            player.Uuid,
            player.Profile.Name,
            State = room switch { null => people.Find(player.Uuid)?.Whereabouts ?? InHub, { IsPlaying: true } => InBattle, _ => "room" },
            Joins = room is { LetsIn: true },
        };
    }

    private string CountKill(GatewayConnection connection, HashTable body)
    {
        var killer = body.GetLong("target");
        var counts = body.GetLong("uuid") == connection.Uuid && rooms.RoomOf(connection.Uuid) is { IsPlaying: true } room && room.Players.Contains(killer);
        if (counts)
        {
            players.CountEvent(killer);
        }
        return PlainResponses.Answer(counts);
    }

    /// <param name="Route">How the game reaches the server. Games that don't say it get the addresses as this machine sees them.</param>
    private sealed record QuestionBody(string? Route);

    /// <param name="LeftBehind">An update that the game skips because it crashed with it.</param>
    private sealed record LoginBody(string? Token, string? Name, string? LeftBehind);

    private sealed record PingBody(string? Place);

    private sealed record LookBody(IReadOnlyList<long>? Uuids);
}
