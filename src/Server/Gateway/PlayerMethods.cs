using System.Security.Cryptography;

namespace Server;

/// <summary>Accounts: logging in, changing one's own profile, and reading the profiles of others.</summary>
/// <param name="createChatLogin">Creates the data that a player needs for the chat and for voice messages.</param>
/// <param name="isLocal">Whether a signed challenge comes from the server's own computer.</param>
internal sealed class PlayerMethods(
    AccountStore accounts, OnlinePlayers onlinePlayers, Quota newAccounts, TextFilter textFilter, BattleRooms rooms,
    Func<GatewayConnection, object> createChatLogin, Func<SignedChallenge, bool> isLocal, Updates updates)
{
    private const string InHub = "hub";
    private const string InBattle = "battle";
    private const int MaxProfiles = 10;

    /// <summary>Twice as long as those that games send. The server keeps them, so a longer text would only fill its memory.</summary>
    private const int MaxDigestLength = 64;
    private const string KeyCharacters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    /// <summary>The locations that clients outside of the server's rooms can report: a match against bots runs on the player's own computer.</summary>
    private static readonly string[] s_locations = [InHub, InBattle, "busy"];

    public void AddTo(MethodTable methodTable)
    {
        methodTable.AddJson<LoginChallengeRequest>("player.question", (connection, request) =>
        {
            connection.Route = ServerRoute.Parse(request.Route) ?? connection.Route;
            return new { Question = connection.Challenge, Store = accounts.DatabaseId };
        }, needsLogin: false);
        methodTable.AddJson<LoginRequest>("player.login", Login, needsLogin: false);
        methodTable.AddJson<PingRequest>("player.ping", static (connection, request) =>
        {
            connection.Location = s_locations.Contains(request.Place) ? request.Place! : InHub;
            return new Nothing();
        }, needsLogin: false);
        methodTable.AddJson<ProfileChanges>("player.save", Save);
        methodTable.AddJson<ProfilesRequest>("player.look", (_, request) =>
        {
            var players = (request.Uuids ?? []).Take(MaxProfiles).Select(accounts.Find).OfType<Player>();
            return new { Players = players.Select(static player => player.ToPublicData()).ToArray() };
        });
        methodTable.AddJson<Nothing>("player.list", (connection, _) =>
            new { Players = onlinePlayers.Uuids.Where(uuid => uuid != connection.Uuid).Select(accounts.Find).OfType<Player>().Select(Describe).ToArray() });
        methodTable.AddKeyValueText("activity.seasonal_dumping_kill_one", CountCreatureKill);
    }

    private object Login(GatewayConnection connection, LoginRequest request)
    {
        if (SignedChallenge.Read(request.Token, connection.Challenge, connection.Route.ToString()) is not { } proof)
        {
            return Refuse("token", 0);
        }
        var uuid = accounts.FindAccount(proof.Key);
        if (connection.Uuid != 0 && connection.Uuid != uuid)
        {
            // The pending requests of the first account would have no connection any more.
            return Refuse("token", uuid);
        }
        onlinePlayers.Remove(connection);
        connection.IsLocal = isLocal(proof);
        if (onlinePlayers.Find(uuid) is { } previousConnection)
        {
            // The connection was lost, or the player has started the game a second time. Either way the previous connection gives up its slot.
            onlinePlayers.Remove(previousConnection);
            previousConnection.Push("bye", new { Why = "elsewhere" });
        }
        if (!onlinePlayers.TryTakeSlot(connection, uuid) || uuid == 0 && !newAccounts.TryTake(connection.Identity))
        {
            onlinePlayers.Remove(connection);
            return Refuse("full", uuid);
        }
        var player = accounts.Login(proof.Key, connection.Address, () => new Profile { Name = textFilter.CleanName(request.Name) });
        var connectionKey = RandomNumberGenerator.GetString(KeyCharacters, 32);
        connection.Login(player.Uuid, connectionKey);
        connection.FightDigest = request.FightDigest?.Length <= MaxDigestLength ? request.FightDigest : null;
        onlinePlayers.Add(connection);
        rooms.Log?.Add(connection.Identity, $"login from {connection.Address}");
        // In the background, so that other requests don't wait for it.
        Task.Run(() => WireLog.SafeInvoke("updates", () => updates.ReportSkipped(player.Uuid, request.LeftBehind)));
        return new { player.Uuid, Trust = connectionKey, Profile = player.ToOwnerData(), Chat = createChatLogin(connection), Store = accounts.DatabaseId };

        ErrorResponse Refuse(string reason, long account)
        {
            var name = ActivityLog.Quote(textFilter.CleanName(request.Name));
            rooms.Log?.AddRefusal(connection.Identity with { Uuid = account }, $"login as {name} ({reason})");
            return new(reason);
        }
    }

    private object Save(GatewayConnection connection, ProfileChanges changes)
    {
        accounts.Save(connection.Uuid, accounts.Find(connection.Uuid)!.Profile.WithChanges(changes, textFilter));
        return new { Profile = accounts.Find(connection.Uuid)!.ToOwnerData() };
    }

    private object Describe(Player player)
    {
        var room = rooms.FindRoomOf(player.Uuid);
        return new
        {
            player.Uuid,
            player.Profile.Name,
            State = room switch { null => onlinePlayers.Find(player.Uuid)?.Location ?? InHub, { IsPlaying: true } => InBattle, _ => "room" },
            // Whether others can join the player there.
            Joins = room is { IsJoinable: true },
        };
    }

    /// <summary>The host of a match reports which player ("target") has killed a creature of a festival fight.</summary>
    private string CountCreatureKill(GatewayConnection connection, HashTable body)
    {
        var killer = body.GetLong("target");
        var isValid = body.GetLong("uuid") == connection.Uuid && rooms.FindRoomOf(connection.Uuid) is { IsPlaying: true } room && room.Players.Contains(killer);
        if (isValid)
        {
            accounts.CountEventKill(killer);
        }
        return KeyValueResponses.FromResult(isValid);
    }

    /// <param name="Route">How the game reaches the server. Without it, responses contain the server's addresses as the server itself sees them.</param>
    private sealed record LoginChallengeRequest(string? Route);

    /// <param name="LeftBehind">An update that the game skips after a crash.</param>
    /// <param name="FightDigest">See <see cref="GatewayConnection.FightDigest"/>.</param>
    private sealed record LoginRequest(string? Token, string? Name, string? LeftBehind, string? FightDigest);

    private sealed record PingRequest(string? Place);

    private sealed record ProfilesRequest(IReadOnlyList<long>? Uuids);
}
