/*
 * Keeps the set of souls alike on the clients through messages. On the host, Spawn and Fetch send
 * a message and then make the same change locally; elsewhere the handlers from Register make it.
 * Run turns the local player's input into a new target for their soul, and sends targets and poses
 * at intervals. WriteTo and ReadFrom hand the souls and the remaining counts to a latecomer, so
 * both must keep the same order and types of fields.
 */
using Client.Data;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Server;
using Wire.Battle;

namespace Client.Modes;

/// <summary>All current souls. The host creates them, decides when a teammate has fetched one, and steers those of bots. Players steer their own.</summary>
internal sealed class Souls(TeamGameMgr2 rules) : ISouls
{
    /// <summary>The speed of a steered soul while <see cref="StaticData.sphere_move_speed"/> is 1.</summary>
    private const float Speed = 10;

    private const float SendInterval = 0.1f;
    /// <summary>
    /// Gives each host its own range of ids: seat 2 starts at 20001, so its souls don't clash with
    /// those that a host in seat 1 made, up to 10,000 per seat.
    /// </summary>
    private const int IdsPerSeat = 10_000;

    private readonly Dictionary<int, EvilSphere> _souls = [];

    /// <summary>How many souls each player may still leave in this level. All clients count them, since each may become the host.</summary>
    private readonly Dictionary<long, int> _remainingSouls = [];

    /// <summary>
    /// 0 until this client creates its first soul. Clear leaves it alone, so ids aren't used again
    /// in the next level.
    /// </summary>
    private int _lastId;

    /// <summary>1 or -1, in turn: the side of the place of death on which a soul begins if <see cref="StaticData.sphere_gen_pos"/> is 2.</summary>
    private int _spawnSide = -1;

    private float _sinceSent;

    public bool CanSteerLocalSoul => Local is { IsControllable: true };

    private static bool IsHost => IBattleConnection.Live.IsHost;

    /// <summary>The local player's soul while they are dead.</summary>
    private EvilSphere? Local => PlayerRootScript.self is { info.isNotAlive: true } self ? Find(self) : null;

    public Transform? GetSoul(PlayerRootScript fighter) => Find(fighter)?.transform;

    public int GetRemainingSouls(PlayerRootScript fighter) => GetRemainingSouls(fighter.info.luuid);

    /// <summary>The teammate has fetched the soul: its owner will be revived in a moment.</summary>
    public bool IsBeingRevived(PlayerRootScript fighter) => Find(fighter) is { IsFetched: true };

    /// <summary>Called when a fighter dies while the teammate is alive.</summary>
    public void Spawn(PlayerRootScript fighter)
    {
        if (!IsHost || GetRemainingSouls(fighter) < 1 || GameMgr.ins is not { } match)
        {
            return;
        }
        // Flipped before use, so the first soul begins on side 1, the next on side -1.
        _spawnSide = -_spawnSide;
        var starts = match.topSceneLevelInfo?.playerInitedPos ?? [];
        // The upper bound of the integer Random.Range is exclusive, so each start point can be
        // drawn and the index stays in range.
        var flight = SoulFlight.Create(fighter.hipRig.position, _spawnSide, starts.Length > 0 ? starts[Random.Range(0, starts.Length)].position : null,
            match.edgebox_gaming.Edges ?? default);
        if (_lastId == 0)
        {
            _lastId = (PlayerRootScript.self?.info.id_in_room ?? 0) * IdsPerSeat;
        }
        var spawned = new SoulSpawned(++_lastId, (short)fighter.GetTeamId(), fighter.info.luuid,
            new(flight.Origin), new(flight.Target), flight.Angle, flight.MinZ, flight.MaxZ, flight.MinY, flight.MaxY);
        IBattleConnection.Live.Send(spawned);
        // Add, not Spawn, lowers the owner's count, so the host and the clients that receive the
        // message count in the same way.
        Add(spawned);
    }

    /// <summary>Called on the host when a teammate has touched a soul.</summary>
    public void Fetch(int id)
    {
        IBattleConnection.Live.Send(new SoulFetched(id));
        _souls.GetValueOrDefault(id)?.ExecRelive();
    }

    public void Remove(int id)
    {
        // An unknown id does nothing, so a soul may be removed both by its own last stage and by a
        // message.
        if (_souls.Remove(id, out var soul))
        {
            Object.Destroy(soul.gameObject);
        }
    }

    /// <summary>Called when the level changes: souls don't move on to the next one.</summary>
    public void Clear()
    {
        // Loops over a copy of the keys, because Remove changes the dictionary.
        foreach (var id in _souls.Keys.ToArray())
        {
            Remove(id);
        }
        // Without an entry, each player is back at the full number of souls.
        _remainingSouls.Clear();
    }

    public void WriteTo(MMStream to)
    {
        to.WriteByte((byte)_souls.Count);
        foreach (var soul in _souls.Values)
        {
            to.WriteInt32(soul.id);
            to.WriteInt16((short)soul.TeamId);
            to.WriteInt64(soul.uuid);
            // Writes the target, not the current position, and leaves out x, which the reader sets
            // to 0.
            to.WriteFloat(soul.TargetPosition.y);
            to.WriteFloat(soul.TargetPosition.z);
            to.WriteFloat(soul.Age);
            to.WriteBool(soul.IsFetched);
        }
        to.WriteByte((byte)_remainingSouls.Count);
        foreach (var (uuid, remaining) in _remainingSouls)
        {
            to.WriteInt64(uuid);
            to.WriteInt32(remaining);
        }
    }

    public void ReadFrom(MMStream from)
    {
        Clear();
        var lateJoin = MultiPlayerMgr.ins!.LateJoin;
        for (var count = from.ReadByte(); count > 0; count--)
        {
            var (id, teamId, uuid) = (from.ReadInt32(), from.ReadInt16(), from.ReadInt64());
            var (netPosition, age, isFetched) = (new NetPosition(new Vector3(0, from.ReadFloat(), from.ReadFloat())), from.ReadFloat(), from.ReadBool());
            // The fields are read at once, to keep the stream in step; only the creation waits
            // until loading is done.
            lateJoin.RunWhenLoaded(delay =>
            {
                // Origin and target are the same, so a latecomer sees the soul at its target
                // without a flight.
                Add(new SoulSpawned(id, teamId, uuid, netPosition, netPosition, Angle: 0, MinZ: 0, MaxZ: 0, MinY: 0, MaxY: 0));
                if (_souls.GetValueOrDefault(id) is { } soul)
                {
                    // The delay makes up for the time spent waiting. At a total age of 5, the soul
                    // skips 2 seconds of flight and 2 of appearing, and is 1 second into
                    // shrinking. This must come before ExecRelive, whose stage the skipping would
                    // otherwise advance.
                    soul.SkipTo(age + delay);
                    if (isFetched)
                    {
                        soul.ExecRelive();
                    }
                }
            });
        }
        for (var count = from.ReadByte(); count > 0; count--)
        {
            var (uuid, remaining) = (from.ReadInt64(), from.ReadInt32());
            // The sent counts already include the souls above, but Add lowers them once more. This
            // has to run after those Adds to put the right number back.
            lateJoin.RunWhenLoaded(_ => _remainingSouls[uuid] = remaining);
        }
    }

    /// <summary>Called once per frame.</summary>
    public void Run()
    {
        SteerLocal();
        _sinceSent += Time.unscaledDeltaTime;
        if (_sinceSent >= SendInterval)
        {
            // Keeps the remainder, so the average rate holds: 0.13 leaves 0.03. After a long frame
            // of 0.35 it still sends once, not three times.
            _sinceSent %= SendInterval;
            SendPositions();
        }
    }

    internal static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        On<SoulSpawned>(static (souls, spawned) => souls.Add(spawned));
        On<SoulFetched>(static (souls, fetched) => souls._souls.GetValueOrDefault((int)fetched.Id)?.ExecRelive());
        On<SoulRemoved>(static (souls, removed) => souls.Remove(removed.Id));
        On<SoulTarget>(static (souls, target) => souls._souls.GetValueOrDefault(target.Id)?.SetTarget(target.Position.Value));
        On<SoulPoses>(static (souls, poses) => souls.ApplyPoses(poses));

        void On<T>(Action<Souls, T> handler) => router.On<T>((_, message) =>
        {
            // Messages are dropped while the current rules have no souls of this kind.
            if (GameMgr.ins?.Rules.Souls is Souls souls)
            {
                handler(souls, message);
            }
        });
    }

    /// <summary>
    /// A player without an entry has the full number. With a maximum of 2, the count goes 2, 1, 0,
    /// and then Spawn refuses.
    /// </summary>
    private int GetRemainingSouls(long uuid) => _remainingSouls.GetValueOrDefault(uuid, StaticData.TeamReliveMaxCount);

    private EvilSphere? Find(PlayerRootScript fighter)
    {
        foreach (var soul in _souls.Values)
        {
            if (soul.uuid == fighter.info.luuid)
            {
                return soul;
            }
        }
        return null;
    }

    private void Add(in SoulSpawned spawned)
    {
        // A known id, a full set or an effect that fails to load adds nothing and costs the owner
        // no soul.
        if (!_souls.ContainsKey(spawned.Id) && _souls.Count < RoomReservation.MaxSeats
            && EffectsLoader.ins?.LoadBattle("Effects_Evil_Sphere")?.GetComponent<EvilSphere>() is { } soul)
        {
            soul.Initialize(rules, spawned);
            _souls.Add(spawned.Id, soul);
            _remainingSouls[spawned.Uuid] = GetRemainingSouls(spawned.Uuid) - 1;
        }
    }

    private void SteerLocal()
    {
        if (Local is not { IsControllable: true } own)
        {
            return;
        }
        var stick = PlayerRootScript.self!.playerOpt.input;
        // Right on the stick is negative z, which AddMove also takes as looking right. Jump counts
        // as fully up and overrides the stick's Y.
        var direction = new Vector3(0, stick.Jump ? 1 : stick.Y, -stick.X);
        if (direction != Vector3.zero)
        {
            own.AddMove(direction * (Speed * StaticData.sphere_move_speed * Time.deltaTime));
        }
    }

    private void SendPositions()
    {
        foreach (var soul in _souls.Values)
        {
            // Each client sends the target of its own soul; the host also sends those that no
            // player steers. Souls still in flight are left out, as SetTarget would ignore them.
            if (soul.IsControllable && (soul.IsLocal || IsHost && soul.IsHostControlled))
            {
                IBattleConnection.Live.Send(new SoulTarget(soul.id, new(soul.TargetPosition)));
            }
        }
        if (IsHost && _souls.Count > 0)
        {
            // Holds where the host shows each soul now, not its target.
            IBattleConnection.Live.Send(new SoulPoses((short)_souls.Count,
                [.. _souls.Values.Select(static soul => new SoulPose(soul.id, new(soul.transform.position), new(soul.transform.up)))]));
        }
    }

    /// <summary>Applies the positions that the host sends, which only count if players can't steer their souls.</summary>
    private void ApplyPoses(SoulPoses poses)
    {
        // With a move speed of 0 the stick can't move a soul, so the host's positions replace the
        // targets. Otherwise they would pull against the owner's steering.
        foreach (var pose in StaticData.sphere_move_speed == 0 && !IsHost ? poses.Poses : [])
        {
            _souls.GetValueOrDefault(pose.Id)?.SetTarget(pose.Position.Value);
        }
    }
}
