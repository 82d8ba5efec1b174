/*
 * Registers a handler for each kind of message and decides from the sender's seat, host role and
 * room whether to act on it, relay it or drop it silently. Route wraps the message and its sender
 * in an IncomingMessage, and the router picks the handler. OnMember, OnHost and OnHostOfCustomRoom
 * add ever stricter checks before a handler runs, while raw handlers do their own. Most relays
 * pass on the received bytes; RelayParsed packs the message again when its content was changed.
 * The class keeps no state but the router: everything else belongs to the room, match, seat or
 * connection.
 */
using Wire.Battle;

namespace Server;

/// <summary>Who may send which message, and who receives it. Messages are validated here once, except the contents of snapshots and script messages.</summary>
internal static class BattleProtocol
{
    /// <summary>
    /// Valid body indices are 0 to 13.
    /// </summary>
    private const int FighterBodyCount = 14;
    private const int MaxScriptMessageBytes = 1000;
    // The modes in which a force can be applied to a body are 0 to 2, and 5.
    private const byte Acceleration = 5;
    private const byte VelocityChange = 2;

    private static readonly MessageRouter<IncomingMessage> s_router = new(reportsUnhandled: true);

    /// <summary>
    /// Runs once, before the first call of Route, so no message is looked up in a half-filled
    /// router.
    /// </summary>
    static BattleProtocol()
    {
        RegisterRequests();
        RegisterWeaponMessages();
        RegisterStatusMessages();
        RegisterHostMessages();
        RegisterPlayerMessages();
        RegisterCustomRoomMessages();
    }

    /// <summary>
    /// A message that may be forged goes through the same checks. The mark only keeps the status
    /// handler from answering it with a notice.
    /// </summary>
    public static RouteResult Route(BattleRooms rooms, PlayerConnection connection, MsgStream message, bool mayBeForged) =>
        s_router.Route(new IncomingMessage(rooms, connection, message, mayBeForged), message);

    private static void RegisterRequests()
    {
        // This and the next two are registered without a membership check, since a connection has
        // no seat before it has joined.
        s_router.On<JoinRequest>(static (from, request) => from.Rooms.Enter(from.Connection, request));
        s_router.On<Ping>(static (from, _) => from.Connection.Send(from.Message.Bytes));
        s_router.On<UdpHello>(static (from, hello) => from.Connection.ConfirmDatagrams(hello.Token, from.Rooms.Now));
        OnMember<FighterCreated>(static (from, _) => from.Seat.HasFighter = true);
        OnMember<LoadLevelRequest>(static (from, request) => from.Match.RequestLevel(from.Seat, request));
        OnMember<LevelLoaded>(static (from, loaded) => from.Match.OnLevelLoaded(from.Seat, loaded.LevelNumber));
        OnMember<MatchOverRequest>(static (from, _) => from.Match.RequestEnd(from.Seat));
        // The client learns only whether the match is being played: any other phase is reported as
        // 1.
        OnMember<MatchStateRequest>(static (from, _) => from.Connection.Send(
            new MatchStateReply(
                from.Match.Level.LevelIndex, from.Match.Level.CustomMapId, from.Match.Phase == MatchPhase.Playing ? MatchStateReply.Running : (short)1,
                from.Match.Level.LevelNumber)));
        // Ignored: the host announces the boss.
        OnMember<BossStatus>(static (_, _) => { });
        OnMember<PreloadRequest>(static (from, _) => from.Room.SendUpcomingMaps(from.Connection));
    }

    private static void RegisterWeaponMessages()
    {
        // The match's weapons decide about each request and return the message for everybody, or
        // null if there is nothing to tell.
        OnHost<SpawnWeaponRequest>(static (from, request) => Broadcast(from, from.Match.IsLevelRunning ? from.Match.Weapons.Spawn(request) : null));
        OnMember<PickUpRequest>(static (from, request) => Broadcast(from, MayChangeWeapon(from, request.Id) ? from.Match.Weapons.PickUp(request) : null));
        OnMember<ThrowRequest>(static (from, request) => Broadcast(from, MayChangeWeapon(from, request.Id) ? from.Match.Weapons.Throw(request) : null));
        // The host sees the hits, so it can also make others drop their weapons.
        OnMember<DropRequest>(static (from, request) => Broadcast(from,
            MayChangeWeapon(from, request.Id) || from.Connection.IsHost && from.Match.IsLevelRunning ? from.Match.Weapons.Drop(request)
                : null as WeaponDropped?));

        // Between levels a client may still be in the last one, whose weapons had the same ids.
        static bool MayChangeWeapon(in IncomingMessage from, int id) => from.MayMove(id) && from.Match.IsLevelRunning;

        // Null covers both a sender who isn't allowed to ask and a request that was turned down.
        // Neither gets an answer.
        static void Broadcast<T>(in IncomingMessage from, T? reply) where T : struct
        {
            if (reply is { } message)
            {
                from.Room.Seats.SendAll(message);
            }
        }
    }

    private static void RegisterStatusMessages()
    {
        s_router.OnRaw(new MessageAttribute(CustomMsgType.player_status), static (from, message) =>
        {
            // A client that is still loading would send its position in the last level.
            if (!from.IsMember || !from.MayMove(from.Seat.Id) || from.Match.Phase >= MatchPhase.CountDown && from.Seat.State <= SeatState.Loading)
            {
                // Membership is tested first, since the other conditions need a seat. The seat's
                // state counts only from the countdown on; before that, statuses pass while it is
                // still Loading or lower.
                return;
            }
            // Nothing may follow the status, since the received bytes are relayed, with the seat inserted.
            if (BattleMessage.TryUnpack<LocalPlayerStatus>(message, out _) && message.IsAtEnd)
            {
                // Example: of 10 received bytes, 0 to 2 stay in place, the seat goes to index 3,
                // and bytes 3 to 9 move to 4 to 10, which makes 11.
                const int HeaderLength = 3;
                Span<byte> relayed = stackalloc byte[message.Bytes.Length + 1];
                message.Bytes[..HeaderLength].CopyTo(relayed);
                // The number is taken from the seat and not from the client, so a player's status
                // can't name another fighter.
                relayed[HeaderLength] = (byte)from.Seat.Id;
                message.Bytes[HeaderLength..].CopyTo(relayed[(HeaderLength + 1)..]);
                from.RelayStatus(relayed);
            }
            else if (!from.MayBeForged && !from.Connection.WasNotifiedOfPhysicsFailure)
            {
                // Usually impossible numbers, since the physics of the fighter have failed on its own client. The length may also be wrong.
                from.Connection.WasNotifiedOfPhysicsFailure = true;
                // The flag set just before keeps this from being repeated with every bad status,
                // which could arrive many times a second.
                from.Connection.Send(new PhysicsFailed((byte)from.Seat.Id, from.Seat.Uuid));
            }
        });
        // The host's message already names the fighter, so it is relayed unchanged. MayMove limits
        // it to the host's own fighter and those the host plays.
        OnHost<BotStatus>(static (from, status) =>
        {
            if (from.MayMove(status.Id) && from.Message.IsAtEnd)
            {
                from.RelayStatus(from.Message.Bytes);
            }
        });
    }

    private static void RegisterHostMessages()
    {
        // Poses of objects and souls arrive many times a second, so they are validated without allocating lists.
        s_router.OnRaw(new MessageAttribute(MsgType.UPDATE_TRANSFORM), static (from, message) =>
        {
            // Reads to the end only to find out whether the message is broken; RelayIfFromHost
            // checks that afterwards, so the loop must come first.
            while (Poses.TryReadNext(message, out _))
            {
            }
            from.RelayIfFromHost();
        });
        s_router.OnRaw(new MessageAttribute(MsgType.GAME_TEAM_UP_TRANSFORM), static (from, message) =>
        {
            // The declared count can't make the loop run past the data: with a count of 1000 and
            // three records it stops after three. A count of zero or less reads no records.
            for (var count = message.Short; count > 0 && !message.IsAtEnd && !message.IsBroken; count--)
            {
                (_, _, _) = (message.Int, message.NetPosition, message.ShortNetDirection);
            }
            from.RelayIfFromHost();
        });
        // In a race, players report their own damage.
        OnMember<PlayerTakeDamage>(static (from, hit) =>
        {
            // The host may report damage to any fighter. In a race, others may do so only for
            // their own seat.
            if (from.Connection.IsHost || from.Match.Mode.LevelKind == LevelKind.Race && from.Seat.Id == hit.Id)
            {
                from.Relay();
            }
        });
        RelayFromHost<PlayerBecameBoss>();
        RelayFromHost<PlayerBecameBossOpponent>();
        RelayFromHost<SnakeTarget>();
        RelayFromHost<SpawnSnake>();
        RelayFromHost<SpawnObject>();
        RelayFromHost<RaceTime>();
        RelayFromHost<RunnerFinished>();
        RelayFromHost<SpawnBlackHole>();
        RelayFromHost<ShieldTakeDamage>();
        RelayFromHost<BossMaxHealth>();
        RelayFromHost<PlayerBossMaxHealth>();
        RelayFromHost<RaceRound>();
        RelayFromHost<BlackHoleKill>();
        RelayFromHost<PlayerRevived>();
        RelayFromHost<SoulFetched>();
        RelayFromHost<BotPickUp>();
        RelayFromHost<BotThrow>();
        OnHost<HostSnapshot>(static (from, snapshot) =>
        {
            // A snapshot that is too long is dropped whole, not cut. AdditionalSpawns below has
            // the same limit.
            if (snapshot.Records.Length <= HostSnapshot.MaxLength)
            {
                from.Relay();
            }
        });
        OnHost<AdditionalSpawns>(static (from, more) =>
        {
            if (more.Records.Length <= HostSnapshot.MaxLength)
            {
                from.Relay();
            }
        });
        OnHost<PlayerAddForce>(static (from, push) =>
        {
            // Bodies 0 to 13 pass, with modes 0, 1, 2 or 5. Modes 3 and 4 lie in the gap and are
            // dropped, as is everything above 5.
            if (push.BodyIndex is >= 0 and < FighterBodyCount && push.Mode is <= VelocityChange or Acceleration)
            {
                from.Relay();
            }
        });
        OnHost<BreakWallPiece>(static (from, piece) =>
        {
            // This and the next two handlers also record the change in the match, so that the
            // server knows it and not just the clients who get the relay.
            from.Match.ObjectChanges.Record(piece);
            from.Relay();
        });
        OnHost<MapObjectTakeDamage>(static (from, hit) =>
        {
            from.Match.ObjectChanges.Record(hit);
            from.Relay();
        });
        OnHost<MapObjectCommand>(static (from, command) =>
        {
            from.Match.ObjectChanges.Record(command);
            from.Relay();
        });
        OnHost<RaceEnded>(static (from, _) =>
        {
            // Relayed first, so that clients hear of the race's end before anything that EndRace
            // brings about.
            from.Relay();
            from.Match.EndRace();
        });
        OnHost<SoulSpawned>(static (from, soul) =>
        {
            // Remembers whose soul it is, because SoulTarget names only the soul. A later soul
            // with the same id replaces the entry.
            from.Room.Souls[soul.Id] = soul.Uuid;
            from.Relay();
        });

        // The parsed content is ignored: only the sender is checked, and the received bytes are
        // passed on.
        static void RelayFromHost<T>() => OnHost<T>(static (from, _) => from.Relay());
    }

    private static void RegisterPlayerMessages()
    {
        // Shots and shields need MayMove, while voice and emotes need only MaySendFor. A player
        // who came back and whose fighter the host still plays can therefore talk, but not shoot.
        RelayFromPlayer<PlayerShot>(static (from, shot) => from.MayMove(shot.Id));
        RelayFromPlayer<VoiceMessage>(static (from, voice) => from.MaySendFor(voice.Id));
        OnMember<PlayerProfile>(static (from, profile) =>
        {
            // The profile names its player twice, by seat and by uuid, and the sender must be
            // allowed to send for both.
            if (from.MaySendFor(profile.Id) && from.MaySendFor(profile.Uuid))
            {
                // Invalid skins are removed before the rest is counted, so they don't take the
                // place of valid ones. The 3D skins are only limited in number.
                var masked = profile with
                {
                    Name = from.Rooms.TextFilter.MaskWords(profile.Name),
                    BattleName = from.Rooms.TextFilter.MaskWords(profile.BattleName),
                    Achievement = from.Rooms.TextFilter.MaskWords(profile.Achievement),
                    Skins = [.. profile.Skins.Where(static worn => Profile.IsValidSkin(worn.Slot, worn.Skin)).Take(Profile.MaxSkins)],
                    Skins3d = [.. profile.Skins3d.Take(Profile.MaxSkins)],
                };
                if (profile.Id == from.Seat.Id)
                {
                    // The host also sends profiles for the fighters it plays. Those are relayed,
                    // but must not replace the host's own.
                    from.Seat.Profile = masked;
                }
                // The received bytes still hold the unmasked names, so the masked copy is packed
                // and sent instead.
                from.RelayParsed(masked);
            }
        });
        RelayFromPlayer<PlayerReward>(static (from, reward) => from.MaySendFor(reward.Uuid));
        RelayFromPlayer<PlayerPassReward>(static (from, reward) => from.MaySendFor(reward.Uuid));
        RelayFromPlayer<PlayerEmote>(static (from, emote) => from.MaySendFor(emote.Uuid));
        RelayFromPlayer<ShieldRaised>(static (from, shield) => from.MayMove(shield.Id));
        RelayFromPlayer<ShieldExpired>(static (from, shield) => from.MayMove(shield.Id));
        // A soul that was never announced has no known owner, so its target is dropped.
        RelayFromPlayer<SoulTarget>(static (from, target) => from.Room.Souls.TryGetValue(target.Id, out var owner) && from.MaySendFor(owner));
        RelayScriptMessage(new MessageAttribute(MsgType.LUA_MSG));
        RelayScriptMessage(new MessageAttribute(CustomMsgType.lua_msg));

        // The condition runs after the membership check of OnMember, so it may use the seat and
        // the room.
        static void RelayFromPlayer<T>(Func<IncomingMessage, T, bool> isAllowed) => OnMember<T>((from, message) =>
        {
            if (isAllowed(from, message))
            {
                from.Relay();
            }
        });

        static void RelayScriptMessage(MessageAttribute kind) => s_router.OnRaw(kind, static (from, message) =>
        {
            // The limit applies to all bytes of the message: 1000 pass, 1001 are dropped. Any
            // member may send these, not only the host.
            if (from.IsMember && message.Bytes.Length <= MaxScriptMessageBytes)
            {
                from.Relay();
            }
        });
    }

    private static void RegisterCustomRoomMessages()
    {
        OnHostOfCustomRoom<NormalRules>(static (from, rules) => from.Room.CustomRules.Set(rules));
        OnHostOfCustomRoom<RaceRules>(static (from, _) => from.Room.CustomRules.SetRace());
        OnHostOfCustomRoom<NormalRulesChanged>(static (from, rules) => RelayRules(from, rules.IsOpen));
        OnHostOfCustomRoom<RaceRulesChanged>(static (from, rules) => RelayRules(from, rules.IsOpen));
        // Both names are shown to others, so they are masked, and the changed message is relayed
        // in place of the received bytes.
        OnHostOfCustomRoom<HostChanged>(static (from, host) => from.RelayParsed(
            host with { Name = from.Rooms.TextFilter.MaskWords(host.Name), BattleName = from.Rooms.TextFilter.MaskWords(host.BattleName) }));
        OnHostOfCustomRoom<StartCustomMatch>(static (from, _) =>
        {
            from.Room.ScheduleMatch();
            from.Relay();
        });
        OnHostOfCustomRoom<KickPlayer>(static (from, kick) =>
        {
            from.Room.Kick(kick.Uuid);
            from.Relay();
        });
        // Only asks the others to download the maps in advance; OfferMaps adds them to the room.
        OnMember<PreloadOfferedMaps>(static (from, maps) =>
        {
            // The rules are asked only in a custom room, and the request is relayed only if they
            // accept the maps for this player.
            if (from.Room.IsCustom && from.Room.CustomRules.CheckNewMaps(from.Seat.Uuid, maps.CustomMapIds, from.Rooms.Maps))
            {
                from.Relay();
            }
        });
        OnMember<OfferMaps>(static (from, maps) => from.Room.CustomRules.AddMaps(from.Seat.Uuid, maps.CustomMapIds));

        static void RelayRules(in IncomingMessage from, bool isOpen)
        {
            // Of the changed rules, only whether the room is open is kept here; the rest just goes
            // to the clients.
            from.Room.IsOpen = isOpen;
            from.Relay();
        }

        // Adds the room's kind to the checks of OnHost, so a handler runs only for a member who is
        // host of a custom room.
        static void OnHostOfCustomRoom<T>(Action<IncomingMessage, T> handler) => OnHost<T>((from, message) =>
        {
            if (from.Room.IsCustom)
            {
                handler(from, message);
            }
        });
    }

    /// <summary>
    /// Messages from connections without a seat are ignored without an answer. Handlers registered
    /// here can rely on Seat not being null.
    /// </summary>
    private static void OnMember<T>(Action<IncomingMessage, T> handler) => s_router.On<T>((from, message) =>
    {
        if (from.IsMember)
        {
            handler(from, message);
        }
    });

    private static void OnHost<T>(Action<IncomingMessage, T> handler) => s_router.On<T>((from, message) =>
    {
        // Checked for each message and not once at registration, so a change of host takes effect
        // with the next message.
        if (from.IsMember && from.Connection.IsHost)
        {
            handler(from, message);
        }
    });

    /// <summary>A received message and its sender.</summary>
    private readonly record struct IncomingMessage(BattleRooms Rooms, PlayerConnection Connection, MsgStream Message, bool MayBeForged)
    {
        /// <summary>
        /// The seat must also point back to this connection. If it has passed to a newer one, late
        /// messages from the old one no longer count.
        /// </summary>
        public bool IsMember => Connection.Seat is { } seat && seat.Connection == Connection;

        /// <summary>
        /// Only to be used after IsMember, which is what rules out null.
        /// </summary>
        public Seat Seat => Connection.Seat!;

        public Room Room => Connection.Room!;

        public Match Match => Room.Match;

        /// <summary>Whether the sender may send this for the fighter: it is their own, or they are the host and play it.</summary>
        public bool MaySendFor(int id) => Seat.Id == id || Connection.IsHost && Room.Seats.IsControlledByHost(id);

        /// <summary>Whether the sender may move the fighter. Players who come back may not until the next level: the host plays for them.</summary>
        public bool MayMove(int id) => MaySendFor(id) && (Connection.IsHost || !Seat.IsControlledByHost);

        /// <summary>
        /// The argument's type chooses the check: an int is compared with the seat's id, a long
        /// with the player's uuid. Changing the type of a message's field would silently switch to
        /// the other.
        /// </summary>
        public bool MaySendFor(long uuid) => Seat.Uuid == uuid || Connection.IsHost && Room.Seats.IsControlledByHost(uuid);

        public void Relay() => Room.Seats.Relay(Seat, Message.Bytes);

        public void RelayStatus(ReadOnlySpan<byte> message) => Room.Seats.RelayStatus(Seat, message, Rooms.Now);

        /// <summary>Relays the parsed message instead of the received bytes, so that others only get what was validated.</summary>
        public void RelayParsed<T>(in T message)
        {
            // The stream comes from a pool, so its bytes must not be used once it has been given
            // back below.
            var packed = BattleMessage.Pack(message);
            Room.Seats.Relay(Seat, packed.Bytes);
            MsgStreamPool.DeAlloc(packed);
        }

        public void RelayIfFromHost()
        {
            // For raw handlers, which check neither membership nor host. To be called after
            // reading, since only then is it known whether the message is broken.
            if (IsMember && Connection.IsHost && !Message.IsBroken)
            {
                Relay();
            }
        }
    }
}
