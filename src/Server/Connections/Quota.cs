using System.Net;

namespace Server;

/// <summary>Somebody who requests a share of a <see cref="Quota"/>. Before the login there is no account.</summary>
internal readonly record struct Requester(IPAddress Address, long Uuid = 0, Priority Priority = Priority.Unidentified)
{
    /// <summary>
    /// Whether the requester is on the server's own computer. Where only the address shows this, it isn't certain: connections through a local port forwarder
    /// have that address, too.
    /// </summary>
    public bool IsLocal { get; init; } = IPAddress.IsLoopback(Address);
}

/// <summary>
/// A limit on connections, requests, rooms and the like; each one that is taken is a share. It applies to all players together, with lower limits for each
/// address and account. Friends behind one router share an address, and so do several running games on the server's own computer, so the limit for an
/// account may be lower than that for an address.
/// <para>
/// No address can take all shares: it only gets a free one while more are free than it has. Otherwise another share may be taken away for it: the one
/// with the lowest <see cref="Priority"/>, and among equal ones first that of the address that has most.
/// </para>
/// </summary>
/// <param name="fromThisMachine">The limit for the server's own computer in place of <c>perAddress</c>, however many shares others have.</param>
internal sealed class Quota(
    int total, int perAddress, int fromThisMachine, int perAccount = int.MaxValue, TimeProvider? clock = null, TimeSpan lifetime = default)
{
    private readonly Lock _gate = new();

    /// <summary>The oldest first.</summary>
    private readonly List<Share> _shares = [];

    private sealed record Share(Requester Requester, IQuotaHolder? Holder, long TakenAt)
    {
        public Priority Priority => Holder?.Priority ?? Requester.Priority;
    }

    /// <summary>How many shares are taken.</summary>
    public int Count
    {
        get
        {
            lock (_gate)
            {
                return _shares.Count;
            }
        }
    }

    /// <summary>Whether <see cref="TryTake"/> would succeed.</summary>
    public bool CanTake(Requester requester)
    {
        lock (_gate)
        {
            return HasCapacity(requester, out var _);
        }
    }

    /// <summary>Takes a share. It has to be released, unless the quota has a clock: then shares expire after the lifetime.</summary>
    /// <param name="holder">Notified if its share is taken away.</param>
    public bool TryTake(Requester requester, IQuotaHolder? holder = null)
    {
        Share? evicted;
        lock (_gate)
        {
            if (!HasCapacity(requester, out evicted))
            {
                return false;
            }
            if (evicted is not null)
            {
                _shares.Remove(evicted);
            }
            _shares.Add(new(requester, holder, clock?.GetTimestamp() ?? 0));
        }
        // Outside of the lock: the holder may wait for another thread that waits for this one.
        evicted?.Holder?.Evict();
        return true;
    }

    /// <summary>Does nothing if the share was taken away before.</summary>
    public void Release(IQuotaHolder holder)
    {
        lock (_gate)
        {
            _shares.RemoveAll(share => share.Holder == holder);
        }
    }

    /// <summary>Whether one more is within the limits. Also used for resources that are counted elsewhere.</summary>
    public bool Allows(Requester requester, long taken, long byAddress, long byAccount) =>
        !IsLimitReached(requester, byAddress, byAccount) && (requester.IsLocal || byAddress < total - taken);

    /// <summary>Whether the requester has reached their own limit, however many shares are free.</summary>
    public bool IsLimitReached(Requester requester, long byAddress, long byAccount) =>
        byAddress >= (requester.IsLocal ? fromThisMachine : perAddress) || requester.Uuid != 0 && byAccount >= perAccount;

    /// <summary>Whether a holder may lose a share to the requester.</summary>
    /// <param name="holderShares">The number of shares that the holder's address has.</param>
    /// <param name="requesterShares">The number of shares that the requester's address has.</param>
    public bool CanBeEvicted(Priority priority, long holderShares, Requester requester, long requesterShares) =>
        priority < Priority.Playing && (priority < requester.Priority || priority == requester.Priority && requesterShares + 1 < holderShares);

    /// <param name="evicted">The share to take away, if the requester can't get a free one.</param>
    private bool HasCapacity(Requester requester, out Share? evicted)
    {
        while (clock is not null && _shares is [var oldest, ..] && clock.GetElapsedTime(oldest.TakenAt) >= lifetime)
        {
            _shares.RemoveAt(0);
        }
        var byAddress = _shares.Count(share => share.Requester.Address.Equals(requester.Address));
        var byAccount = _shares.Count(share => share.Requester.Uuid == requester.Uuid);
        evicted = null;
        if (Allows(requester, _shares.Count, byAddress, byAccount))
        {
            return true;
        }
        // Once an account or an address has reached its limit, it can only replace one of its own shares.
        Func<Share, bool> isCandidate = IsLimitReached(requester, 0, byAccount) ? share => share.Requester.Uuid == requester.Uuid
            : IsLimitReached(requester, byAddress, 0) ? share => share.Requester.Address.Equals(requester.Address)
            : static share => !share.Requester.IsLocal;
        var sharesByAddress = _shares.CountBy(static share => share.Requester.Address).ToDictionary();
        evicted = _shares.Where(isCandidate)
            .Select(share => (Share: share, share.Priority, AddressShares: sharesByAddress[share.Requester.Address]))
            .Where(other => CanBeEvicted(other.Priority, other.AddressShares, requester, byAddress))
            .OrderBy(static other => other.Priority).ThenByDescending(static other => other.AddressShares)
            .FirstOrDefault().Share;
        // New accounts keep their shares during a match. Regular players still get in: they may exceed the total until they alone hold that many shares.
        return evicted is not null || requester.Priority == Priority.RegularPlayer && !IsLimitReached(requester, byAddress, byAccount)
            && _shares.Count(static share => share.Requester.Priority == Priority.RegularPlayer) < total;
    }
}
