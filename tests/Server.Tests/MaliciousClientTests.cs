/*
 * Plays clients that forge, steal, corrupt or flood, and checks that the server drops, refuses or
 * disconnects without harm to the other players. A typical test reserves a room, lets clients
 * enter it, sends something improper and looks at what another client has received. TakeReceived
 * empties a client's inbox before the act, and PingAndWait lets the server handle what was sent
 * earlier, so that an empty inbox proves something. Other tests check that honest players with
 * unusual timing or traffic aren't punished. SlowStream and CountingMapPool take the place of a
 * connection and the map storage where quantities are measured.
 */
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Wire.Battle;

namespace Server.Tests;

public sealed class MaliciousClientTests : RoomTest
{
    /// <summary>
    /// The datagram tests corrupt the position by searching for the value 2, so Z must remain the
    /// only 2 here.
    /// </summary>
    private static readonly PlayerStatus s_status = new(new Vector3(0, 1, 2), 0.5f, 3, new Vector3(0, 1, 0), AttackState.None, default, default);

    /// <summary>Messages of the second of two players, who isn't the host; a bot is in seat 3.</summary>
    public static TheoryData<object, bool> MessagesOfPlayer => new()
    {
        { new PlayerAddForce(1, 3, new Vector3(0, 1, 1), 1), false },
        { new PlayerShot(2, default, default), true },
        { new PlayerShot(1, default, default), false },
        { new PlayerShot(3, default, default), false },
        { new ShieldRaised(2), true },
        { new ShieldRaised(1), false },
        { new PlayerEmote(102, "3"), true },
        { new PlayerEmote(101, "3"), false },
        { new PlayerTakeDamage(1, 2, 0, 100), false },
        { new Poses([new Pose(4, default, default)]), false },
        { new BotStatus(3, s_status), false },
        { new PhysicsFailed(1, 101), false },
        { new KickPlayer(101), false },
        { new HostAssigned(), false },
        { new MatchOver(), false },
        { new SpawnWeaponRequest([new WeaponToSpawn(3, default)]), false },
        { new ThrowRequest(2, 40, default, default), false },
        { new PickUpRequest(1, 7), false },
        { new PickUpRequest(2, -7), false },
        { new LoadLevelRequest(SpecialLevelIds.Next, 0, 0, PreviousLevelNumber: 0), false },
    };

    [Theory]
    [MemberData(nameof(MessagesOfPlayer))]
    public void OnlyPermittedMessagesAreRelayed(object message, bool isRelayed)
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2, bots: 1));
        clients[0].TakeReceived();
        // The test data are typed as object, so Send is called by reflection with the message's
        // run-time type.
        typeof(BattleClient).GetMethod(nameof(BattleClient.Send))!.MakeGenericMethod(message.GetType()).Invoke(clients[1], [message]);
        // Without this wait, a count of 0 could just mean that the message hasn't arrived yet.
        clients[1].PingAndWait();
        Assert.Equal(isRelayed ? 1 : 0, clients[0].TakeReceived().Count);
    }

    [Fact]
    public void OutOfRangeValuesAreNotRelayed()
    {
        // A recognizable number that is exchanged for the bad value in the packed bytes. A bad
        // value in the message itself might not survive the packing; see the end of this test.
        const float Placeholder = 77;
        var position = new Vector3(0, 1, Placeholder);
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        clients[1].TakeReceived();
        // NaN compares false with both limits, so it would pass a check that only asks whether a
        // value is too small or too large.
        foreach (var outOfRange in new[] { 3e38f, -2e4f, float.NaN })
        {
            clients[0].SendWithReplacedValue(new SpawnSnake(40, 1, position, default, 0, 0), Placeholder, outOfRange);
            clients[0].SendWithReplacedValue(new Poses([new Pose(4, position, default)]), Placeholder, outOfRange);
            clients[0].SendWithReplacedValue(new SoulPoses(1, [new SoulPose(1, position, default)]), Placeholder, outOfRange);
            // As floats, the products are infinity, -2e7 and NaN.
            clients[0].SendWithReplacedValue(new BreakWallPiece(1, default, Placeholder), Placeholder, outOfRange * 1000);
        }
        // Each of these two differs from the permitted message below in a single value: 14 instead
        // of 3, and 4 instead of 1.
        clients[0].Send(new PlayerAddForce(2, 14, position, 1));
        clients[0].Send(new PlayerAddForce(2, 3, position, 4));
        clients[0].PingAndWait();
        Assert.Empty(clients[1].TakeReceived());
        clients[0].Send(new PlayerAddForce(2, 3, position, 1));
        clients[1].Receive<PlayerAddForce>();
        // Z is 77 * 1e9 = 7.7e10 here. Sent in the normal way, the message is relayed, and the
        // value arrives as the largest permitted component.
        clients[0].Send(new SpawnSnake(40, 1, position * 1e9f, default, 0, 0));
        Assert.Equal(NetPosition.MaxComponent, clients[1].Receive<SpawnSnake>().Position.Value.Z);
    }

    [Fact]
    public void NamesContainNoRichTextTags()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        var profile = new PlayerProfile(102, 2, 3, "[size=120]EVIL and so on", "[b]", 1, 5, "", 0, [], 9, 1, false, []);
        clients[0].TakeReceived();
        // The brackets become "<" only in the packed bytes, so the tag reaches the server even if
        // packing would clean it.
        clients[1].SendWithReplacedValue(profile, "["u8, "<"u8);
        clients[1].PingAndWait();
        var received = Assert.Single(clients[0].TakeReceived());
        // Examines the whole message, not just the texts. "<" is byte 60, so no number in the
        // profile may be encoded with that byte.
        Assert.DoesNotContain((byte)'<', received);
    }

    /// <summary>The server cleans texts, which may make them longer.</summary>
    [Fact]
    public void LongRelayedMessagesDontCloseConnections()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        // 0xFF never occurs in valid UTF-8. A decoder that puts U+FFFD in its place makes three
        // bytes out of one, so 3 * 1200 bytes of text can grow to 10,800.
        var bad = Enumerable.Repeat(new WornSkin(1, new string('[', 1200)), 3);
        var many = Enumerable.Range(0, 255).Select(static i => new WornSkin(i % 20 + 1, $"{i}"));
        foreach (var (skins, replacement) in new[] { (bad, (byte)0xFF), (many, (byte)'['), ([new(1, new string('x', 3800))], (byte)'<') })
        {
            clients[1].SendWithReplacedValue(
                new PlayerProfile(102, 2, 3, "[[[[[[[[[[[[[[[[[[[[", "[", 1, 5, "", 0, [.. skins], 9, 1, false, []), "["u8, [replacement]);
            Assert.InRange(clients[0].Receive<PlayerProfile>().Skins.Length, 0, 60);
        }
        // A valid status followed by zeros that bring it close to the longest permitted message.
        // It must be dropped without closing the sender's connection.
        clients[1].SendBytes([.. BattleMessage.Pack(new LocalPlayerStatus(s_status)).Bytes, .. new byte[BattleFrameFormat.MaxMessageLength - 50]]);
        clients[1].PingAndWait();
        Assert.False(clients[0].HasReceived<RemotePlayerStatus>());
        Assert.True(clients[0].IsOpen && clients[1].IsOpen);
    }

    /// <summary>All rooms wait while maps are looked up.</summary>
    [Fact]
    public void MapLookupsPerPlayerAreLimited()
    {
        var pool = new CountingMapPool();
        Server.Rooms.Maps = pool;
        var clients = JoinAll(Reserve(BattleEntryMode.CreateRoom, people: 2));
        clients[1].TakeReceived();
        // OfferMaps adds maps to the room; PreloadOfferedMaps asks the other players to download them.
        clients[0].Send(new OfferMaps([1]));
        // Sends 300 messages, some naming the offered map twice, some an id from 1000 on, which
        // the pool doesn't know.
        for (var i = 0; i < 100; i++)
        {
            clients[0].Send(new PreloadOfferedMaps([1, 1]));
            clients[0].Send(new PreloadOfferedMaps([1000 + i]));
            clients[0].Send(new StartCustomMatch());
        }
        clients[0].PingAndWait();
        Assert.Equal([1, 1], clients[1].Receive<PreloadOfferedMaps>().CustomMapIds);
        Assert.False(clients[1].HasReceived<PreloadOfferedMaps>());
        // At least 1 shows that the pool was asked at all; at most 60 is far below the 300
        // messages that could cause lookups.
        Assert.InRange(pool.Lookups, 1, 60);
    }

    [Fact]
    public void FloodOnSlowConnectionDropsOnlySenderMessages()
    {
        var stream = new SlowStream();
        var connection = new PlayerConnection(stream, null, Clock);
        var (flooding, other) = (new Seat(1, 101, false), new Seat(2, 102, false));
        for (var second = 0; second < 100; second++)
        {
            // Each second 200,000 bytes are relayed from the flooding seat, but only 10,000 are
            // delivered, so nearly everything from it has to be dropped.
            for (var i = 0; i < 200; i++)
            {
                connection.Relay(flooding, new byte[1000]);
            }
            var queued = stream.TotalQueuedBytes;
            connection.Relay(other, new byte[500]);
            Assert.Equal(queued + 500, stream.TotalQueuedBytes);
            stream.DeliveredBytes += 10_000;
            Assert.InRange(stream.TotalQueuedBytes - stream.DeliveredBytes, 0, PlayerConnection.MaxQueuedBytes / 2);
            // DeliveredBytes has grown since the last check, so the connection isn't stuck. After
            // the loop it stays the same from second 99 to 120, which is too long.
            Assert.False(connection.IsStuck(TimeSpan.FromSeconds(second)));
        }
        // A client that receives nothing at all for a while is disconnected.
        Assert.True(connection.IsStuck(TimeSpan.FromSeconds(120)));
    }

    [Fact]
    public void SeatRequiresItsOwnToken()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2);
        var token = room.Seats[0].Token;
        // The first player comes with the token of the second seat, then a stranger with a valid
        // token, then the right player with the wrong mode.
        AssertRefused(101, room.Seats[1].Token);
        AssertRefused(103, token);
        AssertRefused(101, token, BattleEntryMode.T1Parkour);
        // Entering still works, so the refusals haven't used up the token.
        Connect(101).Enter(room);
        AssertRefused(101, token);
        // After 61 seconds the seat that nobody has taken is no longer kept, even for its rightful
        // owner.
        AdvanceTime(61);
        AssertRefused(102, room.Seats[1].Token);

        void AssertRefused(long uuid, int token, BattleEntryMode? mode = null)
        {
            var client = Connect(uuid);
            client.SendJoinRequest(room, token, mode);
            Assert.True(client.WaitForClose());
        }
    }

    /// <summary>An eavesdropper can connect before the owner's client has loaded the lobby, and sometimes long before.</summary>
    [Theory]
    [InlineData(BattleEntryMode.CreateRoom, 1, false)]
    [InlineData(BattleEntryMode.CreateRoom, 6, true)]
    [InlineData(BattleEntryMode.T1MeleePK, 4, false)]
    public void StolenTokenDoesntKeepSeat(BattleEntryMode mode, double leadSeconds, bool isAdmitted)
    {
        const string Home = "127.0.0.2", Elsewhere = "127.0.0.3";
        // Ties the reservation to the owner's address, by which the server can tell the two
        // clients apart although both claim to be player 101.
        var room = Reserve(mode, people: 1, change: static reservation => reservation with { Opener = new(IPAddress.Parse(Home), 101) });
        var eavesdropper = Connect(101, Elsewhere);
        eavesdropper.SendJoinRequest(room);
        eavesdropper.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        AdvanceTime(leadSeconds);
        // A client from another address isn't admitted at once: not within 1 second in a
        // CreateRoom room or 4 seconds in the other mode, but within 6 in a CreateRoom room.
        Assert.Equal(isAdmitted, eavesdropper.HasReceived<JoinReply>());

        var owner = Connect(101, Home);
        owner.Enter(room);
        owner.Receive<HostAssigned>();
        Assert.True(eavesdropper.WaitForClose());
        var info = owner.Receive<UdpInfo>();
        eavesdropper = Connect(101, Elsewhere);
        eavesdropper.OpenDatagrams(info);
        owner.OpenDatagrams(info);
        // Once the owner has opened datagrams, knowing the token doesn't let another address open
        // them: the call has to fail, although the same client could make a similar one before.
        Assert.Throws<SocketException>(() => eavesdropper.OpenDatagrams(info, token: info.Token));
        eavesdropper.SendJoinRequest(room);
        Assert.True(eavesdropper.WaitForClose());
        Assert.True(owner.IsOpen);
    }

    [Fact]
    public void StolenSessionTokenIsRefusedOnceOwnerUsedIt()
    {
        var (home, elsewhere) = (IPAddress.Parse("10.0.0.1"), IPAddress.Parse("10.0.0.2"));
        var tokens = new SessionTokens();
        var token = tokens.Create(new(home, 7));
        // The order matters, since a call can change the answer to later ones. The token works
        // from elsewhere until it is used from the address it was made for; from then on that
        // address still gets account 7, but the other one gets 0.
        Assert.Equal([7, 7, 7, 0, 7], new[] { elsewhere, elsewhere, home, elsewhere, home }.Select(from => tokens.FindAccount(token, from)));
        // A new token for the account replaces the old one, which now fails even from home.
        var next = tokens.Create(new(elsewhere, 7));
        Assert.Equal((0, 7), (tokens.FindAccount(token, home), tokens.FindAccount(next, elsewhere)));
    }

    [Fact]
    public void RepeatedAbsencesAreCounted()
    {
        var absent = new Requester(IPAddress.Parse("10.0.0.1"), 102);
        for (var i = 0; i < 3; i++)
        {
            // Still true before the third round, so two absences don't exhaust the quota, but
            // three do.
            Assert.True(Server.Rooms.Quotas.MissedMatches.CanTake(absent));
            var client = Connect(101);
            client.Enter(
                Reserve(BattleEntryMode.T1Melee, people: 0, change: reservation => reservation with { Seats = [new(101), new(102) { Requester = absent }] }));
            if (i > 0)
            {
                // The player chooses another match, which the server then cancels: that doesn't excuse them from this one.
                Server.Rooms.StopExpecting(absent.Uuid);
                Server.Rooms.ExcuseAbsence(absent.Uuid);
            }
            client.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
            client.PingAndWait();
            AdvanceTime(16);
            Load(client);
            client.Dispose();
        }
        Assert.False(Server.Rooms.Quotas.MissedMatches.CanTake(absent));
    }

    [Fact]
    public void LateOrEvictedPlayersAreNotCountedAbsent()
    {
        var rooms = Server.Rooms;
        var guest = new Requester(IPAddress.Parse("10.0.0.1"), 102, Priority.NewAccount);
        for (var i = 0; i < 3; i++)
        {
            var room = Reserve(
                BattleEntryMode.T1Melee, people: 0, change: reservation => reservation with { Seats = [new(101), new(102) { Requester = guest }] });
            var (client, late) = (Connect(101), Connect(102));
            client.Enter(room);
            client.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
            client.PingAndWait();
            AdvanceTime(16);
            // Comes after the same 16 seconds as in RepeatedAbsencesAreCounted, but before the
            // other player has loaded, and must still get a reply.
            late.SendJoinRequest(room);
            late.PingAndWait();
            Load(client);
            late.Receive<JoinReply>();
            late.Dispose();
            client.Receive<PlayerLeft>();
            client.Dispose();
        }
        for (var i = 0; i < 3; i++)
        {
            Reserve(BattleEntryMode.T1Melee, people: 0, change: reservation => reservation with { Seats = [new(102) { Requester = guest }], Opener = guest });
            // 32 rooms of regular players from as many addresses push out the room that a new
            // account has opened. The check for null below proves the eviction; otherwise the
            // round would test nothing.
            for (var other = 0; other < 32; other++)
            {
                var regular = new Requester(IPAddress.Parse($"10.0.1.{other}"), 1000 + other, Priority.RegularPlayer);
                rooms.Reserve(new(BattleEntryMode.CreateRoom, [new(regular.Uuid)]) { Opener = regular });
            }
            AdvanceTime(0.2);
            Assert.Null(rooms.FindRoomOf(102));
            AdvanceTime(6);
        }
        // Three counted absences would have used up the quota, as RepeatedAbsencesAreCounted
        // shows.
        Assert.True(rooms.Quotas.MissedMatches.CanTake(guest));
    }

    [Fact]
    public void RemainingPlayerInLobbyIsNotCountedAbsent()
    {
        var guest = new Requester(IPAddress.Loopback, 102);
        for (var i = 0; i < 3; i++)
        {
            var room = Reserve(BattleEntryMode.T2V2, people: 0, change: reservation => reservation with { Seats = [new(101), new(102) { Requester = guest }] });
            var (leaver, client) = (Connect(101), Connect(102));
            leaver.Enter(room);
            client.Enter(room);
            leaver.Dispose();
            client.Receive<PlayerLeft>();
            client.Send(new MatchOverRequest());
            client.Receive<MatchOver>();
            Server.Rooms.StopExpecting(102);
            client.Dispose();
            Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.All(static room => room.Players.Count == 0), TimeSpan.FromSeconds(60)));
            AdvanceTime(0.2);
        }
        Assert.True(Server.Rooms.Quotas.MissedMatches.CanTake(guest));
    }

    /// <summary>The others start without the player who has left, but that doesn't count as an absence.</summary>
    [Fact]
    public void LeavingWhileRaceLoadsIsNotAnAbsence()
    {
        var guest = new Requester(IPAddress.Loopback, 102);
        for (var i = 0; i < 3; i++)
        {
            var clients = JoinAll(
                Reserve(BattleEntryMode.T1Parkour, people: 0, change: reservation => reservation with { Seats = [new(101), new(102) { Requester = guest }] }));
            clients[0].Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
            // Waits until the level is announced, so that the player leaves while loading and not
            // in the lobby.
            clients[1].Receive<LoadLevel>();
            clients[1].Dispose();
            Load(clients[0]);
        }
        Assert.True(Server.Rooms.Quotas.MissedMatches.CanTake(guest));
    }

    [Fact]
    public void StatusDatagramsAreAcceptedOnlyFromOwner()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3);
        var clients = new[] { Connect(101), Connect(102), Connect(103) };
        var infos = clients.Select(client =>
        {
            client.Enter(room);
            return client.Receive<UdpInfo>();
        }).ToArray();
        Assert.Throws<SocketException>(() => clients[0].OpenDatagrams(infos[0], token: infos[1].Token));
        // Sent before the client has opened datagrams, so it must be ignored. If it were relayed,
        // the last check of this test would find a second status at player 103.
        clients[0].SendDatagram(new LocalPlayerStatus(s_status), infos[0].Port);
        clients[0].OpenDatagrams(infos[0]);
        clients[1].OpenDatagrams(infos[1]);
        // An eavesdropper sends test datagrams in the name of a player whose network blocks datagrams.
        var eavesdropper = Connect(104, "127.0.0.3");
        eavesdropper.OpenDatagrams(infos[2]);
        eavesdropper.SendDatagram(new LocalPlayerStatus(s_status), infos[2].Port);
        clients[0].SendDatagram(new LocalPlayerStatus(s_status), infos[0].Port);
        Assert.Equal(new RemotePlayerStatus(1, s_status), clients[1].ReceiveDatagram<RemotePlayerStatus>());
        // Player 103 gets this by TCP: the eavesdropper's datagrams haven't redirected what is
        // meant for them.
        Assert.Equal(new RemotePlayerStatus(1, s_status), clients[2].Receive<RemotePlayerStatus>());
        // Unless the client goes on confirming datagrams, the server sends everything by TCP again.
        Clock.Advance(TimeSpan.FromSeconds(3));
        clients[2].Send(new LocalPlayerStatus(s_status));
        Assert.Equal(new RemotePlayerStatus(3, s_status), clients[1].Receive<RemotePlayerStatus>());

        var authenticator = new DatagramAuthenticator(infos[0].Token);
        // The 2 in the player's position is replaced by an impossible number.
        clients[0].SendDatagram(new LocalPlayerStatus(s_status), infos[0].Port, from: 2, to: float.NaN, authenticator);
        clients[0].SendDatagram(new LocalPlayerStatus(s_status), infos[0].Port, from: 2, to: 1e9f, authenticator);
        // The first number is the seat and the second the player. Two impossible positions lead to
        // a single notice, which goes to the sender, and neither is relayed.
        Assert.Equal(new PhysicsFailed(1, 101), clients[0].Receive<PhysicsFailed>());
        Assert.False(clients[0].HasReceived<PhysicsFailed>());
        Assert.False(clients[2].HasReceived<RemotePlayerStatus>());
    }

    /// <param name="isOurClient">Foreign clients neither confirm the server's responses nor put their token on datagrams.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ForgedDatagramsDisconnectNobody(bool isOurClient)
    {
        var clients = JoinAll(Reserve(BattleEntryMode.T1Melee, people: 2));
        var info = clients[0].Receive<UdpInfo>();
        clients[0].OpenDatagrams(info, confirms: isOurClient);
        var authenticator = isOurClient ? new DatagramAuthenticator(info.Token) : null;
        Move(authenticator);
        Assert.Equal(new RemotePlayerStatus(1, s_status), clients[1].Receive<RemotePlayerStatus>());

        // The forged datagrams come from the owner's own socket, so the sender's address gives no
        // hint that they are forged.
        for (var i = 0; i < 100; i++)
        {
            Move(null, to: float.NaN);
        }
        for (var i = 0; i < 20_000; i++)
        {
            Move(null);
        }
        Assert.False(clients[0].HasReceived<PhysicsFailed>());
        Assert.True(clients[0].IsOpen);
        // Once a client has sent datagrams with its token, those without are ignored. A foreign
        // client never sends any with a token, so the server has to go on accepting the others and
        // relays them.
        Assert.Equal(!isOurClient, clients[1].HasReceived<RemotePlayerStatus>());

        void Move(DatagramAuthenticator? with, float to = 2) => clients[0].SendDatagram(new LocalPlayerStatus(s_status), info.Port, from: 2, to, with);
    }

    [Fact]
    public void FloodDisconnectsOnlySender()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        // ShieldRaised(2) is permitted to this player, as the table above shows, so only the
        // number of messages can be the reason for the disconnection. The loop ends as soon as
        // that happens.
        for (var i = 0; i < 5000 && clients[1].IsOpen; i++)
        {
            clients[1].Send(new ShieldRaised(2));
        }
        Assert.True(clients[1].WaitForClose());
        clients[0].Receive<PlayerLeft>();
        clients[0].PingAndWait();
        Assert.True(clients[0].IsOpen);
    }

    [Fact]
    public void PermittedBurstDisconnectsNobody()
    {
        // A script message, which may be long.
        byte[] message = [1, (byte)MsgType.LUA_MSG, .. new byte[420]];
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        // 1750 messages of 422 bytes are 738,500 bytes at once, which must be tolerated, in
        // contrast to the flood above.
        for (var i = 0; i < 1750; i++)
        {
            clients[1].SendBytes(message);
        }
        clients[1].PingAndWait();
        clients[0].PingAndWait();
        Assert.True(clients[0].IsOpen && clients[1].IsOpen);
    }

    [Fact]
    public void FormerHostSurvivesBurstAfterInterruption()
    {
        const int HostMessagesPerSecond = 110;
        // In a level full of jaws and cannons.
        const int MapCommandsPerHostMessage = 9;
        const int Seconds = 8;
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        clients[0].IsHung = true;
        AdvanceTime(Seconds);
        clients[1].Receive<HostAssigned>();
        // 8 * 110 rounds of 1 + 9 messages make 8,800 at once, more than the 5,000 at most that
        // close a connection in FloodDisconnectsOnlySender. They match what a host sends in 8
        // seconds, and the server must bear with them.
        for (var i = 0; i < Seconds * HostMessagesPerSecond; i++)
        {
            clients[0].Send(new RaceTime(i));
            for (var message = 0; message < MapCommandsPerHostMessage; message++)
            {
                clients[0].Send(new MapObjectCommand(message, 1));
            }
        }
        clients[0].PingAndWait();
        Assert.True(clients[0].IsOpen);
    }

    [Fact]
    public void RoomSurvivesCorruptedMessages()
    {
        const int Attacks = 12;
        const int MessagesPerAttack = 120;
        var random = new Random(5);
        var samples = GetSampleMessages().ToArray();
        for (var attack = 0; attack < Attacks; attack++)
        {
            var room = Reserve(attack % 2 == 0 ? BattleEntryMode.T1Melee : BattleEntryMode.CreateRoom, people: 2);
            // In every third round the corrupting client is player 101, otherwise 102. Player 101
            // enters first either way, so both roles in the room are tried.
            var attacker = Connect(attack % 3 == 0 ? 101 : 102);
            var honest = Connect(attack % 3 == 0 ? 102 : 101);
            (attack % 3 == 0 ? attacker : honest).Enter(room);
            (attack % 3 == 0 ? honest : attacker).Enter(room);
            for (var i = 0; i < MessagesPerAttack; i++)
            {
                var bytes = samples[random.Next(samples.Length)].ToArray();
                for (var flips = random.Next(4); flips > 0; flips--)
                {
                    // The first byte stays as it is. A sample needs at least two bytes, or the
                    // index would be out of range.
                    bytes[random.Next(1, bytes.Length)] = (byte)random.Next(256);
                }
                attacker.SendBytes(bytes.AsSpan(0, random.Next(3) == 0 ? random.Next(2, bytes.Length + 1) : bytes.Length));
                if (i % 20 == 0)
                {
                    AdvanceTime(0.2);
                }
            }
            attacker.PingAndWait();
            attacker.Dispose();
            honest.Receive<PlayerLeft>();
            honest.PingAndWait();
            Assert.True(honest.IsOpen);
            honest.Dispose();
            Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.All(static room => room.Players.Count == 0), TimeSpan.FromSeconds(60)));
            // After 121 seconds the empty rooms must have been removed. The next round, and the
            // final match, thus start with none left over from the corrupted ones.
            AdvanceTime(121);
            Assert.Empty(Server.Rooms.All);
        }
        JoinAll(Reserve(BattleEntryMode.T1Melee, people: 2));
    }

    /// <summary>
    /// Valid messages as raw material for the corruption, from players, hosts and lobbies. A new
    /// message type is covered by RoomSurvivesCorruptedMessages only once it is added here.
    /// </summary>
    private static IEnumerable<byte[]> GetSampleMessages()
    {
        yield return Bytes(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        yield return Bytes(new LevelLoaded(1));
        yield return Bytes(new FighterCreated());
        yield return Bytes(new LocalPlayerStatus(s_status));
        yield return Bytes(new LocalPlayerStatus(s_status with { Attack = AttackState.Shot }));
        yield return Bytes(new BotStatus(2, s_status));
        yield return Bytes(new Poses([new Pose(4, default, default), new Pose(5, default, default)]));
        yield return Bytes(new SpawnWeaponRequest([new WeaponToSpawn(3, default)]));
        yield return Bytes(new PickUpRequest(2, WeaponRegistry.FirstId));
        yield return Bytes(new ThrowRequest(2, 3, default, default));
        yield return Bytes(new DropRequest(DropWeaponType.SpawnNew, 2, default));
        yield return Bytes(new PlayerTakeDamage(1, 2, 5, 5));
        yield return Bytes(new HostSnapshot(new byte[82]));
        yield return Bytes(new PlayerProfile(102, 2, 3, "name", "", 1, 5, "", 0, [new WornSkin(1, "7")], 9, 1, false, [4, 5]));
        yield return Bytes(new SoulPoses(2, [new SoulPose(1, default, default)]));
        yield return Bytes(new RaceRound(2, [new RaceScore(101, 3)]));
        yield return Bytes(new NormalRules(true, true, true, true, 1, 3));
        yield return Bytes(new OfferMaps([5, 6]));
        yield return Bytes(new PreloadOfferedMaps([5, 6]));
        yield return Bytes(new StartCustomMatch());
        yield return Bytes(new PreloadRequest());
        yield return Bytes(new MatchStateRequest());
        yield return Bytes(new PlayerEmote(102, "12"));
        yield return Bytes(new UdpHello(1, 2));

        static byte[] Bytes<T>(T message) => BattleMessage.Pack(message).Bytes.ToArray();
    }

    /// <summary>
    /// Transmits nothing. TotalQueuedBytes only grows, and the test sets DeliveredBytes itself; the
    /// difference is what a slow client hasn't received yet.
    /// </summary>
    private sealed class SlowStream : IPlayerStream
    {
        public IPAddress Address => IPAddress.None;

        public IPAddress LocalAddress => IPAddress.Loopback;

        public long TotalQueuedBytes { get; private set; }

        public long DeliveredBytes { get; set; }

        public void Send(ReadOnlySpan<byte> message) => TotalQueuedBytes += message.Length;

        public void Close(string reason)
        {
        }
    }

    private sealed class CountingMapPool : IMapPool
    {
        public int Lookups { get; private set; }

        /// <summary>
        /// The increment yields at least 1, so the first condition is always met and merely counts.
        /// Ids from 1000 on don't exist.
        /// </summary>
        public bool Exists(long map) => ++Lookups > 0 && map < 1000;

        public long GetCurrentRevisionId(long map, LevelKind kind) => Exists(map) ? map : 0;

        /// <summary>
        /// Exists(0) is true here; calling it makes a pick count as a lookup, too, as
        /// GetCurrentRevisionId does.
        /// </summary>
        public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int maxMaps) => Exists(0) ? [1] : [];
    }
}
