/*
 * Pins the byte layout of battle messages and the way they are unpacked and routed. Received packs
 * a message with BattleMessage.Pack and wraps a copy of the bytes in a MsgStream, which TryUnpack
 * or MessageRouter.Route then reads. Check uses it to compare the bytes before and after a round
 * trip, while the tests for truncated, optional and invalid data alter the bytes or their length
 * by hand. One test swaps the shared WireLog.Info hook and has to put it back.
 */
using System.Numerics;
using System.Reflection;
using Wire.Battle;

namespace Wire.Tests;

public sealed class BattleMessageTests
{
    /// <summary>
    /// Each row pairs the expected bytes in hex with the message that packs to them, split at field
    /// borders. Numbers are little-endian, so 10001 (0x2711) becomes 11270000. Positions keep only
    /// Y and Z: (0, 1, 2) becomes the floats 1 and 2. The look direction in LocalPlayerStatus is
    /// sent as truncated hundredths, so 1.239 becomes 123 (7B00) and -0.005 becomes 0.
    /// </summary>
    public static TheoryData<string, object> Layouts => new()
    {
        { "010D" + "01000000" + "02000000" + "5A000000" + "0A000000", new PlayerTakeDamage(1, 2, 90, 10) },
        { "0107020500" + "03" + "11270000", new PickUpRequest(3, 10001) },
        { "0107020700" + "0203", new DropRequest(DropWeaponType.NotSpawn, 3, new Vector3(0, 1, 2)) },
        { "0107020700" + "0100" + "01" + "02000000" + "0300" + "0000803F00000040", new WeaponDropped(1, new SpawnedWeapon(2, 3, new Vector3(0, 1, 2))) },
        { "01071D" + "0000803F00000040" + "6400" + "05" + "7B00" + "0000" + "02",
            new LocalPlayerStatus(new PlayerStatus(new(new(0, 1, 2)), 1, 5, new(new(0, 1.239f, -0.005f)), AttackState.None, default, default)) },
        { "010705" + "020000006100" + "0700000000000000" + "09000000" + "01000200000000" + "0500" + "04", new JoinRequest("a", 7, 9, 1, 0, 2, 0, 5, 4, 0) },
        { "010705" + "00000000" + "00000000" + "0000000000000000" + "01000000" + "01" + "0900000000000000" + "02" + "01" + "03" + "04000000",
            new JoinReply(0, 0, 0, 1, [new Member(9, 2, true, 3)], 4) },
        { "0109" + "0500" + "0000803F00000040" + "64000000", new Poses([new Pose(5, new(new(0, 1, 2)), new(new(0, 1, 0)))]) },
        { "01070C", new MatchOver() },
    };

    /// <summary>
    /// The rows carry the message as object, so Check is closed over its runtime type by
    /// reflection. GetMethod finds Check only while it is private or internal and static; after a
    /// change of that it returns null.
    /// </summary>
    [Theory]
    [MemberData(nameof(Layouts))]
    public void MessagesHaveKnownBytesAndRoundTrip(string bytes, object message) =>
        typeof(BattleMessageTests).GetMethod(nameof(Check), BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(message.GetType()).Invoke(null, [bytes, message]);

    /// <summary>
    /// PlayerProfile has no optional fields, so every shorter prefix has to be refused. An optional
    /// field at its end would make the prefix just before it valid and fail this test.
    /// </summary>
    [Fact]
    public void TruncatedMessagesAreRejected()
    {
        var type = typeof(PlayerProfile);
        var profile = new PlayerProfile(1, 2, 3, "name", "", 1, 5, "", 0, [new WornSkin(1, "7")], 9, 1, false, [4, 5]);
        var whole = BattleMessage.Pack(profile).Bytes.ToArray();
        // Two bytes is the shortest header among the layouts above.
        for (var length = 2; length < whole.Length; length++)
        {
            // The buffer goes on with real data and four more bytes behind the stated length, so a
            // reader that looks at the array's size instead of the length would succeed and be
            // caught.
            Assert.False(BattleMessage.TryUnpack<PlayerProfile>(MsgStream.Create([.. whole, 1, 1, 1, 1], length), out _), $"{type} of {length} bytes");
        }
        // The complete message must be accepted, which shows that the refusals above come from the
        // length alone.
        Assert.True(BattleMessage.TryUnpack<PlayerProfile>(MsgStream.Create(whole, whole.Length), out var read));
        Assert.Equal(("name", "7", 5), (read.Name.Value, read.Skins[0].Skin, read.Skins3d[1]));
    }

    [Fact]
    public void MissingOptionalFieldsGetDefaults()
    {
        // The last int is PreviousLevelNumber. Cutting it off imitates a sender that doesn't know
        // the field, and the reader has to fill in UnspecifiedLevelNumber, not 0.
        var whole = BattleMessage.Pack(new LoadLevelRequest(SpecialLevelIds.Next, 1, 2, PreviousLevelNumber: 3)).Bytes.ToArray();
        Assert.True(BattleMessage.TryUnpack<LoadLevelRequest>(MsgStream.Create(whole, whole.Length - sizeof(int)), out var old));
        Assert.Equal(new LoadLevelRequest(SpecialLevelIds.Next, 1, 2, SpecialLevelIds.UnspecifiedLevelNumber), old);

        // The optional position takes two floats, Y and Z, so both are cut off together.
        whole = BattleMessage.Pack(new SnakeTarget(1, 2, new(new(0, 3, 4)))).Bytes.ToArray();
        Assert.True(BattleMessage.TryUnpack<SnakeTarget>(MsgStream.Create(whole, whole.Length - 2 * sizeof(float)), out var snake));
        Assert.Equal(new SnakeTarget(1, 2), snake);
    }

    /// <summary>New fields have to be marked as optional, or messages from clients that don't know them would be rejected.</summary>
    [Fact]
    public void RequiredFieldsStayCompatible()
    {
        // Each entry is a message name and its required fields: b, s, i, l and f are numbers, ? is
        // a bool, t text, v a vector, h hundredths. Brackets mean an array, after the size of its
        // length prefix if one is declared, and parentheses a nested type. JoinReply:iili1[(lb?b)]
        // thus ends in an array with a one-byte count; its last constructor argument is optional
        // and so missing here. Entries must stay in ordinal order, but line breaks don't matter.
        const string Known = """
            AdditionalSpawns:[b] BeginCountDown:ili BeginLevel:ili BlackHoleKill:li BossLevel:s BossMaxHealth:i BossStatus:? BotPickUp:bii BotStatus:b(vfbvbvv)
            BotThrow:biivv BreakWallPiece:ivf? DropRequest:bbv EnterRoomError: FighterCreated: HostAssigned: HostChanged:ltt HostRevoked: HostSnapshot:[b]
            JoinReply:iili1[(lb?b)] JoinRequest:tlibbbisbs KickPlayer:l LevelCount:ii LevelLoaded: LoadLevel:iill LoadLevelRequest:iil
            LocalPlayerStatus:(vfbvbvv) MapObjectCommand:il MapObjectPose:ivv MapObjectTakeDamage:iili MatchOver: MatchOverRequest: MatchStateReply:ils
            MatchStateRequest: MatchTime:ii NormalRules:????ii NormalRulesChanged:????bbbb? OfferMaps:[l] PhysicsFailed:bl PickUpRequest:bi Ping:i
            PlayerAddForce:iivb PlayerAttack:ivv PlayerBecameBoss:i PlayerBecameBossOpponent:i PlayerBossMaxHealth:f PlayerEmote:lt PlayerEntered:ilb
            PlayerLeft:i PlayerPassReward:liiiii PlayerProfile:lbittbits1[(it)]ib?1[i] PlayerRevived:li PlayerReward:liiiiif PlayerShot:ivv
            PlayerTakeDamage:iiii Poses:[(svh)] PreloadMaps:1[l] PreloadOfferedMaps:[l] PreloadRequest: RaceEnded: RaceRound:i4[(li)] RaceRules:
            RaceRulesChanged:ibb?b RaceTime:f RemotePlayerStatus:b(vfbvbvv) RunnerFinished:bf ShieldExpired:b ShieldRaised:b ShieldTakeDamage:bb SnakeTarget:ii
            SoulFetched:l SoulPoses:s[(ivh)] SoulRemoved:i SoulSpawned:islvvfffff SoulTarget:iv SpawnBlackHole:vi SpawnObject:iivv SpawnSnake:iivvli
            SpawnWeaponRequest:2[(sv)] StartCustomMatch: ThrowRequest:bsvv UdpHello:ii UdpInfo:iii VoiceMessage:it WaitingForLoad:? WeaponDropped:s(isv)
            WeaponPickedUp:sii WeaponThrown:sisvv WeaponsSpawned:2[(isv)]
            """;
        // Types that share a letter count as the same to this test.
        Dictionary<Type, string> plain = new()
        {
            [typeof(byte)] = "b", [typeof(short)] = "s", [typeof(int)] = "i", [typeof(long)] = "l", [typeof(float)] = "f", [typeof(bool)] = "?",
            [typeof(string)] = "t", [typeof(PlainText)] = "t", [typeof(NetPosition)] = "v", [typeof(NetForce)] = "v", [typeof(NetDirection)] = "v",
        };
        var now = typeof(MessageAttribute).Assembly.GetTypes().Where(static type => type.IsDefined(typeof(MessageAttribute)))
            .Select(type => $"{type.Name}:{Fields(type)}").Order(StringComparer.Ordinal);
        Assert.Equal(Known.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries), now);

        // The longest constructor defines the fields and their order. A type without a public
        // constructor gives an empty list.
        string Fields(Type type) => string.Concat(type.GetConstructors().MaxBy(static constructor => constructor.GetParameters().Length)?.GetParameters()
            .Where(static field => !field.IsDefined(typeof(OptionalFieldAttribute))).Select(field => Field(field, field.ParameterType)) ?? []);

        // The order of the cases matters: hundredths are checked before the plain types, or a
        // direction sent that way would show as v. Array elements are looked up with the array's
        // own parameter, so its attributes apply to them too.
        string Field(ParameterInfo field, Type type) =>
            type.IsArray ? $"{field.GetCustomAttribute<LengthPrefixAttribute>()?.Bytes}[{Field(field, type.GetElementType()!)}]"
            : type.IsEnum ? Field(field, type.GetEnumUnderlyingType())
            : field.IsDefined(typeof(HundredthsAttribute)) ? "h"
            : plain.GetValueOrDefault(type) ?? $"({Fields(Nullable.GetUnderlyingType(type) ?? type)})";
    }

    /// <summary>
    /// Handlers may run only for messages that unpack completely with usable numbers, so the list
    /// of seen messages stays at two entries.
    /// </summary>
    [Fact]
    public void RouterDeliversOnlyValidMessages()
    {
        List<string> seen = [];
        var router = new MessageRouter<int>();
        router.On<PlayerAddForce>((from, push) => seen.Add($"{from} {push.Force.Value.Z}"));
        router.On<PickUpRequest>((from, request) => seen.Add($"{from} wants {request.ObjectId}"));

        Assert.Equal(RouteResult.Handled, router.Route(1, Received(new PlayerAddForce(1, 0, new Vector3(0, 0, 4), 1))));
        Assert.Equal(RouteResult.Handled, router.Route(2, Received(new PickUpRequest(1, 7))));
        // 3e38 is a finite float, so the check has to cover the range as well as NaN and infinity.
        foreach (var strength in new[] { float.NaN, float.NegativeInfinity, 3e38f })
        {
            var bytes = BattleMessage.Pack(new PlayerAddForce(1, 0, default, 1)).Bytes.ToArray();
            // A single byte follows the force, so the four bytes before it are the last component
            // of the force.
            BitConverter.TryWriteBytes(bytes.AsSpan(^5), strength);
            Assert.Equal(RouteResult.Broken, router.Route(3, MsgStream.Create(bytes, bytes.Length)));
        }
        Assert.Equal(RouteResult.Unknown, router.Route(4, Received(new MatchOver())));
        Assert.Equal(["1 4", "2 wants 7"], seen);
    }

    [Fact]
    public void UnhandledMessageTypesAreLoggedOnce()
    {
        List<string> logged = [];
        // The hook is shared by the whole process, so the old one is kept for later. The thread id
        // works as a filter because this test never awaits.
        var (before, thread) = (WireLog.Info, Environment.CurrentManagedThreadId);
        WireLog.Info = text =>
        {
            // Other tests run at the same time.
            if (Environment.CurrentManagedThreadId == thread)
            {
                logged.Add(text);
            }
        };
        var router = new MessageRouter<int>(reportsUnhandled: true);
        router.On<PickUpRequest>(static (_, _) => { });
        for (var i = 0; i < 3; i++)
        {
            router.Route(1, Received(new MatchOver()));
            router.Route(1, Received(new PickUpRequest(1, 7)));
            router.Route(1, Received(new PlayerAddForce(1, 0, default, 1)));
        }
        // Restored before the assertion, so a wrong count doesn't leave the hook behind.
        WireLog.Info = before;
        // MatchOver and PlayerAddForce have no handler and are logged once each, despite three
        // rounds.
        Assert.Equal(2, logged.Count);
    }

    private static MsgStream Received<T>(T message)
    {
        var bytes = BattleMessage.Pack(message).Bytes.ToArray();
        return MsgStream.Create(bytes, bytes.Length);
    }

    /// <summary>
    /// Compares packed bytes, not messages, since packing loses detail: X is dropped, and 1.239
    /// comes back from 123.
    /// </summary>
    private static void Check<T>(string bytes, T message)
    {
        Assert.Equal(bytes, Convert.ToHexString(BattleMessage.Pack(message).Bytes));
        var read = Received(message);
        // Messages under this type carry a second id of two bytes, such as the 0500 in the
        // PickUpRequest row, which has to be skipped before TryUnpack can read the fields.
        read.Skip(read.CustomType == CustomMsgType._game_logic_root_ ? 2 : 0);
        Assert.True(BattleMessage.TryUnpack<T>(read, out var back));
        Assert.Equal(bytes, Convert.ToHexString(BattleMessage.Pack(back).Bytes));
    }
}
