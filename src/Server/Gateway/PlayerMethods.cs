using System.Security.Cryptography;

namespace Server;

/// <summary>Accounts: logging in, changing one's profile and reading those of others.</summary>
/// <param name="isLocal">Whether the sender of a token sits at this machine.</param>
internal sealed class PlayerMethods(
    Players players, People people, Ration newAccounts, PlayerTexts texts, BattleRooms rooms, Func<GatewayLink, object> chatEntry, Func<LoginToken, bool> isLocal, Updates updates)
{
    private const string InHub = "hub";
    private const string InBattle = "battle";
    private const int MostLooks = 10;
    private const string TrustLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    /// <summary>Where players can be who are in none of our rooms: a match against bots needs none.</summary>
    private static readonly string[] s_places = [InHub, InBattle, "busy"];

    public void AddTo(Methods methods)
    {
        methods.Json<QuestionBody>("player.question", (link, body) =>
        {
            link.Route = ServerRoute.Read(body.Route) ?? link.Route;
            return new { link.Question, Store = players.StoreId };
        }, needsLogin: false);
        methods.Json<LoginBody>("player.login", Login, needsLogin: false);
        methods.Json<PingBody>("player.ping", static (link, body) =>
        {
            link.Whereabouts = s_places.Contains(body.Place) ? body.Place! : InHub;
            return new Nothing();
        }, needsLogin: false);
        methods.Json<ProfileWish>("player.save", Save);
        methods.Json<LookBody>("player.look", (_, body) =>
            new { Players = (body.Uuids ?? []).Take(MostLooks).Select(players.Find).OfType<Player>().Select(static player => player.ToOthers()).ToArray() });
        methods.Json<Nothing>("player.list", (link, _) =>
            new { Players = people.All.Where(uuid => uuid != link.Uuid).Select(players.Find).OfType<Player>().Select(Describe).ToArray() });
        methods.Flat("activity.seasonal_dumping_kill_one", CountKill);
    }

    private object Login(GatewayLink link, LoginBody body)
    {
        if (LoginToken.Read(body.Token, link.Question, link.Route.ToString()) is not { } token)
        {
            return new Refusal("token");
        }
        var uuid = players.Owner(token.Key);
        if (link.Uuid != 0 && link.Uuid != uuid)
        {
            // Whatever the first account on this connection waits for would have no owner any more.
            return new Refusal("token");
        }
        people.Leave(link);
        link.IsLocal = isLocal(token);
        if (people.Find(uuid) is { } before)
        {
            // The connection was lost, or the player has another window. Either way the account keeps its place.
            people.Leave(before);
            before.Push("bye", new { Why = "elsewhere" });
        }
        if (!people.TryTakePlace(link, uuid) || uuid == 0 && !newAccounts.TryTake(link.Asker))
        {
            people.Leave(link);
            return new Refusal("full");
        }
        var player = players.Login(token.Key, link.Remote, () => new Profile { Name = texts.NameOf(body.Name) });
        var trust = RandomNumberGenerator.GetString(TrustLetters, 32);
        link.Login(player.Uuid, trust);
        people.Enter(link);
        // In the background, so that other requests don't wait for it.
        Task.Run(() => WireLog.Guard("updates", () => updates.NoteLeftBehind(player.Uuid, body.LeftBehind)));
        return new { player.Uuid, Trust = trust, Profile = player.ToOwner(), Chat = chatEntry(link), Store = players.StoreId };
    }

    private object Save(GatewayLink link, ProfileWish wish)
    {
        players.Save(link.Uuid, players.Find(link.Uuid)!.Profile.With(wish, texts));
        return new { Profile = players.Find(link.Uuid)!.ToOwner() };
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

    private string CountKill(GatewayLink link, HashTable body)
    {
        var killer = body.GetLong("target");
        var counts = body.GetLong("uuid") == link.Uuid && rooms.RoomOf(link.Uuid) is { IsPlaying: true } room && room.Players.Contains(killer);
        if (counts)
        {
            players.CountEvent(killer);
        }
        return Flatly.Answer(counts);
    }

    /// <param name="Route">How the game reaches the server. Games that don't say it get the addresses as this machine sees them.</param>
    private sealed record QuestionBody(string? Route);

    /// <param name="LeftBehind">An update that the game skips because it crashed with it.</param>
    private sealed record LoginBody(string? Token, string? Name, string? LeftBehind);

    private sealed record PingBody(string? Place);

    private sealed record LookBody(IReadOnlyList<long>? Uuids);
}
