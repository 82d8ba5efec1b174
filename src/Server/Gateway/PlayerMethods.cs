using System.Security.Cryptography;

namespace Server;

/// <summary>Accounts: logging in, one's own looks and those of others.</summary>
internal sealed class PlayerMethods(Players players, People people, PlayerTexts texts, BattleRooms rooms, Func<GatewayLink, object> chatEntry)
{
    private const int MostLooks = 10;
    private const int SecretLength = 32;
    private const string TrustLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    public void AddTo(Methods methods)
    {
        methods.Json<LoginBody>("player.login", Login, needsLogin: false);
        methods.Json<Nothing>("player.ping", static (_, _) => new Nothing(), needsLogin: false);
        methods.Json<ProfileWish>("player.save", Save);
        methods.Json<LookBody>("player.look", (_, body) =>
            new { Players = (body.Uuids ?? []).Take(MostLooks).Select(players.Find).OfType<Player>().Select(static player => player.ToOthers()).ToArray() });
        methods.Json<Nothing>("player.list", (link, _) => new { Players = people.All.Where(uuid => uuid != link.Uuid).Select(Describe).ToArray() });
        methods.Flat("activity.seasonal_dumping_kill_one", CountKill);
    }

    private object Login(GatewayLink link, LoginBody body)
    {
        if (body.Secret is not { Length: SecretLength } secret || !secret.All(char.IsAsciiHexDigit))
        {
            return new Refusal("secret");
        }
        var player = players.Login(secret,
            () => new Profile().With(new(body.Name is { Length: > 0 } ? body.Name : "Player", null, null, null, null, null, null), texts));
        var trust = RandomNumberGenerator.GetString(TrustLetters, 32);
        people.Leave(link);
        link.Login(player.Uuid, trust);
        if (people.Enter(link) is { } before)
        {
            before.Push("bye", new { Why = "elsewhere" });
        }
        return new { player.Uuid, Trust = trust, Profile = player.ToOwner(), Chat = chatEntry(link), Store = players.StoreId };
    }

    private object Save(GatewayLink link, ProfileWish wish)
    {
        players.Save(link.Uuid, players.Find(link.Uuid)!.Profile.With(wish, texts));
        return new { Profile = players.Find(link.Uuid)!.ToOwner() };
    }

    private object Describe(long uuid) => new
    {
        Uuid = uuid,
        players.Find(uuid)?.Profile.Name,
        State = rooms.RoomOf(uuid) switch { null => "hub", { IsPlaying: true } => "battle", _ => "room" },
    };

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

    private sealed record LoginBody(string? Secret, string? Name, string? Version);

    private sealed record LookBody(IReadOnlyList<long>? Uuids);
}
