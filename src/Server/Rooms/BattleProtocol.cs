using Wire.Battle;

namespace Server;

/// <summary>Who may send which message, and who receives it. Messages are validated here once; clients can rely on what is relayed.</summary>
internal static class BattleProtocol
{
    private const int BodiesOfAFighter = 14;
    private const int LongestScriptMessage = 1000;
    private const byte Acceleration = 5;
    private const byte VelocityChange = 2;

    private static readonly MessageRouter<Incoming> Router = new(reportsUnhandled: true);

    static BattleProtocol()
    {
        AddRequests();
        AddWeapons();
        AddStatuses();
        AddWordsOfHost();
        AddWordsOfPlayers();
        AddCreatedRooms();
    }

    public static RouteResult Route(BattleRooms rooms, PlayerConnection connection, MsgStream message, bool mayBeForged) =>
        Router.Route(new Incoming(rooms, connection, message, mayBeForged), message);

    private static void AddRequests()
    {
        Router.On<JoinRequest>(static (from, request) => from.Rooms.Enter(from.Connection, request));
        Router.On<Ping>(static (from, _) => from.Connection.Send(from.Message.Bytes));
        Router.On<UdpHello>(static (from, heard) => from.Connection.ConfirmDatagrams(heard.Token, from.Rooms.Now));
        OnMember<FighterCreated>(static (from, _) => from.Seat.HasFighter = true);
        OnMember<LoadLevelRequest>(static (from, wish) => from.Match.Wish(from.Seat, wish));
        OnMember<LevelLoaded>(static (from, loaded) => from.Match.Loaded(from.Seat, loaded.Level));
        OnMember<RoundOverRequest>(static (from, _) => from.Match.RequestEnd(from.Seat));
        OnMember<MatchStateRequest>(static (from, _) => from.Connection.Send(
            new MatchStateReply(from.Match.Level.Map, from.Match.Level.CustomMapId, from.Match.Phase == MatchPhase.Playing ? MatchStateReply.Running : (short)1,
                from.Match.Level.Level)));
        // Ignored: the host announces the boss.
        OnMember<BossStatus>(static (_, _) => { });
        OnMember<PreloadRequest>(static (from, _) => from.Room.Preload(from.Connection));
    }

    private static void AddWeapons()
    {
        OnHost<SpawnWeaponRequest>(static (from, request) => Tell(from, from.Match.IsRunning ? from.Match.Weapons.Spawn(request) : null));
        OnMember<PickUpRequest>(static (from, request) => Tell(from, IsArming(from, request.Id) ? from.Match.Weapons.PickUp(request) : null));
        OnMember<ThrowRequest>(static (from, request) => Tell(from, IsArming(from, request.Id) ? from.Match.Weapons.Throw(request) : null));
        // The host sees the hits, so it can also make others drop their weapons.
        OnMember<DropRequest>(static (from, request) => Tell(from,
            IsArming(from, request.Id) || from.Connection.IsHost && from.Match.IsRunning ? from.Match.Weapons.Drop(request) : null as WeaponDropped?));

        // Between levels somebody may still fight in the last one, whose weapons had the same numbers.
        static bool IsArming(in Incoming from, int id) => from.Steers(id) && from.Match.IsRunning;

        static void Tell<T>(in Incoming from, T? answer) where T : struct
        {
            if (answer is { } message)
            {
                from.Room.Seats.SendAll(message);
            }
        }
    }

    private static void AddStatuses()
    {
        Router.OnRaw(new MessageAttribute(CustomMsgType.player_status), static (from, message) =>
        {
            // A client that is still loading would send its position in the last level.
            if (!from.IsMember || !from.Steers(from.Seat.Id) || from.Match.Phase >= MatchPhase.CountDown && from.Seat.State <= SeatState.Builds)
            {
                return;
            }
            // It has to be the whole message, since the seat is inserted into it.
            if (BattleMessage.TryUnpack<LocalPlayerStatus>(message, out _) && message.IsAtEnd)
            {
                // The relayed copy has the sender's seat behind the header.
                const int Header = 3;
                Span<byte> told = stackalloc byte[message.Bytes.Length + 1];
                message.Bytes[..Header].CopyTo(told);
                told[Header] = (byte)from.Seat.Id;
                message.Bytes[Header..].CopyTo(told[(Header + 1)..]);
                from.RelayNews(told);
            }
            else if (!from.MayBeForged && !from.Connection.HasHeardOfBadPhysics)
            {
                from.Connection.HasHeardOfBadPhysics = true;
                from.Connection.Send(new PhysicsFailed((byte)from.Seat.Id, from.Seat.Uuid));
            }
        });
        OnHost<BotStatus>(static (from, status) =>
        {
            if (from.Steers(status.Id) && from.Message.IsAtEnd)
            {
                from.RelayNews(from.Message.Bytes);
            }
        });
    }

    private static void AddWordsOfHost()
    {
        // Many arrive each second, so they are validated without allocating lists.
        Router.OnRaw(new MessageAttribute(MsgType.UPDATE_TRANSFORM), static (from, message) =>
        {
            while (Poses.TryReadNext(message, out _))
            {
            }
            from.RelayAsHost();
        });
        Router.OnRaw(new MessageAttribute(MsgType.GAME_TEAM_UP_TRANSFORM), static (from, message) =>
        {
            for (var count = message.Short; count > 0 && !message.IsAtEnd && !message.IsBroken; count--)
            {
                (_, _, _) = (message.Int, message.NetPosition, message.ShortNetDirection);
            }
            from.RelayAsHost();
        });
        // In a race, fallen players report it themselves.
        OnMember<PlayerTakeDamage>(static (from, hit) =>
        {
            if (from.Connection.IsHost || from.Match.Mode.Levels == LevelKind.Race && from.Seat.Id == hit.Id)
            {
                from.Relay();
            }
        });
        Host<PlayerBecameBoss>();
        Host<PlayerBecamePlainBoss>();
        Host<SnakeTarget>();
        Host<SpawnSnake>();
        Host<SpawnObject>();
        Host<RaceTime>();
        Host<RaceFinished>();
        Host<SpawnBlackHole>();
        Host<ShieldTakeDamage>();
        Host<BossMaxHealth>();
        Host<PlayerBossHealth>();
        Host<RaceRound>();
        Host<BlackHoleKill>();
        Host<PlayerRevived>();
        Host<TeammateRevived>();
        Host<BotPickUp>();
        Host<BotThrow>();
        OnHost<Statistics>(static (from, picture) =>
        {
            if (picture.Records.Length <= Statistics.MaxLength)
            {
                from.Relay();
            }
        });
        OnHost<AdditionalSpawns>(static (from, more) =>
        {
            if (more.Records.Length <= Statistics.MaxLength)
            {
                from.Relay();
            }
        });
        OnHost<PlayerAddForce>(static (from, push) =>
        {
            if (push.BodyIndex is >= 0 and < BodiesOfAFighter && push.Mode is <= VelocityChange or Acceleration)
            {
                from.Relay();
            }
        });
        OnHost<DestroyPiece>(static (from, piece) =>
        {
            from.Match.LevelChanges.Note(piece);
            from.Relay();
        });
        OnHost<MapTakeDamage>(static (from, hit) =>
        {
            from.Match.LevelChanges.Note(hit);
            from.Relay();
        });
        OnHost<MapCommand>(static (from, command) =>
        {
            from.Match.LevelChanges.Note(command);
            from.Relay();
        });
        OnHost<RaceResult>(static (from, _) =>
        {
            from.Relay();
            from.Match.EndRace();
        });
        OnHost<SoulSpawned>(static (from, soul) =>
        {
            from.Room.Souls[soul.Id] = soul.Uuid;
            from.Relay();
        });

        static void Host<T>() => OnHost<T>(static (from, _) => from.Relay());
    }

    private static void AddWordsOfPlayers()
    {
        Own<PlayerShot>(static (from, shot) => from.Steers(shot.Id));
        Own<VoiceMessage>(static (from, voice) => from.SpeaksFor(voice.Id));
        OnMember<PlayerProfile>(static (from, profile) =>
        {
            if (from.SpeaksFor(profile.Id) && from.SpeaksFor(profile.Uuid))
            {
                var masked = profile with
                {
                    Name = from.Rooms.Texts.WithMasks(profile.Name), BattleName = from.Rooms.Texts.WithMasks(profile.BattleName),
                    Achievement = from.Rooms.Texts.WithMasks(profile.Achievement),
                    Skins = [.. profile.Skins.Where(static worn => Profile.IsSkin(worn.Slot, worn.Skin)).Take(Profile.MostSkins)],
                    Skins3d = [.. profile.Skins3d.Take(Profile.MostSkins)],
                };
                if (profile.Id == from.Seat.Id)
                {
                    from.Seat.Profile = masked;
                }
                from.Tell(masked);
            }
        });
        Own<PlayerReward>(static (from, reward) => from.SpeaksFor(reward.Uuid));
        Own<PlayerPassReward>(static (from, reward) => from.SpeaksFor(reward.Uuid));
        Own<PlayerEmote>(static (from, emote) => from.SpeaksFor(emote.Uuid));
        Own<ShieldRaised>(static (from, shield) => from.Steers(shield.Id));
        Own<ShieldExpired>(static (from, shield) => from.Steers(shield.Id));
        Own<SoulInput>(static (from, input) => from.Room.Souls.TryGetValue(input.Id, out var owner) && from.SpeaksFor(owner));
        Script(new MessageAttribute(MsgType.LUA_MSG));
        Script(new MessageAttribute(CustomMsgType.lua_msg));

        static void Own<T>(Func<Incoming, T, bool> isHis) => OnMember<T>((from, message) =>
        {
            if (isHis(from, message))
            {
                from.Relay();
            }
        });

        static void Script(MessageAttribute kind) => Router.OnRaw(kind, static (from, message) =>
        {
            if (from.IsMember && message.Bytes.Length <= LongestScriptMessage)
            {
                from.Relay();
            }
        });
    }

    private static void AddCreatedRooms()
    {
        OnHostOfCreated<NormalRules>(static (from, rules) => from.Room.Created.Set(rules));
        OnHostOfCreated<RaceRules>(static (from, _) => from.Room.Created.SetRace());
        OnHostOfCreated<NormalRulesSet>(static (from, rules) => RelayRules(from, rules.IsOpen));
        OnHostOfCreated<RaceRulesSet>(static (from, rules) => RelayRules(from, rules.IsOpen));
        OnHostOfCreated<HostChanged>(static (from, host) => from.Tell(
            host with { Name = from.Rooms.Texts.WithMasks(host.Name), BattleName = from.Rooms.Texts.WithMasks(host.BattleName) }));
        OnHostOfCreated<StartLoading>(static (from, _) =>
        {
            from.Room.Start();
            from.Relay();
        });
        OnHostOfCreated<KickPlayer>(static (from, kick) =>
        {
            from.Room.Kick(kick.Uuid);
            from.Relay();
        });
        OnMember<MapsPushed>(static (from, maps) =>
        {
            if (from.Room.IsCreated && from.Room.Created.Tell(from.Seat.Uuid, maps.CustomMapIds, from.Rooms.Maps))
            {
                from.Relay();
            }
        });
        OnMember<PushMaps>(static (from, maps) => from.Room.Created.Bring(from.Seat.Uuid, maps.CustomMapIds));

        static void RelayRules(in Incoming from, bool isOpen)
        {
            from.Room.IsOpen = isOpen;
            from.Relay();
        }

        static void OnHostOfCreated<T>(Action<Incoming, T> handler) => OnHost<T>((from, message) =>
        {
            if (from.Room.IsCreated)
            {
                handler(from, message);
            }
        });
    }

    private static void OnMember<T>(Action<Incoming, T> handler) => Router.On<T>((from, message) =>
    {
        if (from.IsMember)
        {
            handler(from, message);
        }
    });

    private static void OnHost<T>(Action<Incoming, T> handler) => Router.On<T>((from, message) =>
    {
        if (from.IsMember && from.Connection.IsHost)
        {
            handler(from, message);
        }
    });

    /// <summary>A received message and its sender.</summary>
    private readonly record struct Incoming(BattleRooms Rooms, PlayerConnection Connection, MsgStream Message, bool MayBeForged)
    {
        public bool IsMember => Connection.Seat is { } seat && seat.Connection == Connection;

        public Seat Seat => Connection.Seat!;

        public Room Room => Connection.Room!;

        public Match Match => Room.Match;

        /// <summary>Whether the sender may send this for the fighter: their own, or as the host for bots and absent players.</summary>
        public bool SpeaksFor(int id) => Seat.Id == id || Connection.IsHost && Room.Seats.IsPlayedByHost(id);

        /// <summary>The same for moving the fighter. Players who come back watch the host play for them until the next level.</summary>
        public bool Steers(int id) => SpeaksFor(id) && (Connection.IsHost || !Seat.IsPlayedByHost);

        public bool SpeaksFor(long uuid) => Seat.Uuid == uuid || Connection.IsHost && Room.Seats.IsPlayedByHost(uuid);

        public void Relay() => Room.Seats.Relay(Seat, Message.Bytes);

        public void RelayNews(ReadOnlySpan<byte> message) => Room.Seats.RelayNews(Seat, message, Rooms.Now);

        /// <summary>Relays the parsed message instead of the received bytes, so that others only get what was validated.</summary>
        public void Tell<T>(in T message)
        {
            var packed = BattleMessage.Pack(message);
            Room.Seats.Relay(Seat, packed.Bytes);
            MsgStreamPool.DeAlloc(packed);
        }

        public void RelayAsHost()
        {
            if (IsMember && Connection.IsHost && !Message.IsBroken)
            {
                Relay();
            }
        }
    }
}
