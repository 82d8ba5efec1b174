using System.Net;

namespace Server;

/// <summary>Who asks for a share. Before the login there is no account.</summary>
internal readonly record struct Asker(IPAddress Address, long Uuid = 0, Worth Worth = Worth.New)
{
    /// <summary>On this machine. Before the login only the address tells, and port forwarders have the same one.</summary>
    public bool IsLocal { get; init; } = IPAddress.IsLoopback(Address);
}

/// <summary>
/// A quota for all players together, with lower limits for each address and account. Friends behind one router share an address, and so do several game
/// windows on this machine, so an account may have less than an address.
/// <para>
/// However many addresses an attacker has, others still get a share: an address never has more than it leaves to the rest. If that isn't enough, the share
/// with the lowest priority is taken away: first unused ones, then those of strangers, and among these first from the address that has most.
/// </para>
/// </summary>
/// <param name="ofMachine">The limit for this machine instead of that for an address, however much others have.</param>
internal sealed class Ration(
    int all, int ofAddress, int ofMachine, int ofAccount = int.MaxValue, TimeProvider? clock = null, TimeSpan comesBackAfter = default)
{
    private readonly Lock _gate = new();

    /// <summary>The oldest first.</summary>
    private readonly List<Share> _shares = [];

    private sealed record Share(Asker Asker, IHolder? Holder, long When)
    {
        public Worth Worth => Holder?.Worth ?? Asker.Worth;
    }

    /// <summary>How many are taken.</summary>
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
    public bool HasFor(Asker asker)
    {
        lock (_gate)
        {
            return HasRoom(asker, out var _);
        }
    }

    /// <summary>Takes a share. It has to be given back, unless the quota has a time after which shares come back by themselves.</summary>
    /// <param name="holder">Told if its share is taken away.</param>
    public bool TryTake(Asker asker, IHolder? holder = null)
    {
        Share? least;
        lock (_gate)
        {
            if (!HasRoom(asker, out least))
            {
                return false;
            }
            if (least is not null)
            {
                _shares.Remove(least);
            }
            _shares.Add(new(asker, holder, clock?.GetTimestamp() ?? 0));
        }
        // Outside of the lock: the holder may wait for another thread that waits for this one.
        least?.Holder?.GiveWay();
        return true;
    }

    /// <summary>Does nothing if the share was taken away before.</summary>
    public void GiveBack(IHolder holder)
    {
        lock (_gate)
        {
            _shares.RemoveAll(share => share.Holder == holder);
        }
    }

    /// <summary>Whether one more is within the limits, for resources that are counted elsewhere.</summary>
    public bool Allows(Asker asker, long taken, long byAddress, long byAccount) =>
        !IsWholeShare(asker, byAddress, byAccount) && (asker.IsLocal || byAddress < all - taken);

    /// <summary>Whether they have reached their own limit, however much is free.</summary>
    public bool IsWholeShare(Asker asker, long byAddress, long byAccount) =>
        byAddress >= (asker.IsLocal ? ofMachine : ofAddress) || asker.Uuid != 0 && byAccount >= ofAccount;

    /// <summary>Whether a share is taken away for somebody else.</summary>
    /// <param name="crowd">How many shares its address has...</param>
    /// <param name="own">...and how many the address of the one who asks.</param>
    public bool Yields(Worth worth, long crowd, Asker asker, long own) =>
        worth < Worth.Playing && (worth < asker.Worth || worth == asker.Worth && own + 1 < crowd);

    /// <param name="least">The share to take away, if none is free.</param>
    private bool HasRoom(Asker asker, out Share? least)
    {
        while (clock is not null && _shares is [var oldest, ..] && clock.GetElapsedTime(oldest.When) >= comesBackAfter)
        {
            _shares.RemoveAt(0);
        }
        var byAddress = _shares.Count(share => share.Asker.Address.Equals(asker.Address));
        var byAccount = _shares.Count(share => share.Asker.Uuid == asker.Uuid);
        least = null;
        if (Allows(asker, _shares.Count, byAddress, byAccount))
        {
            return true;
        }
        // Those who have reached their own limit can only replace one of their own shares.
        Func<Share, bool> isInReach = IsWholeShare(asker, 0, byAccount) ? share => share.Asker.Uuid == asker.Uuid
            : IsWholeShare(asker, byAddress, 0) ? share => share.Asker.Address.Equals(asker.Address)
            : static share => !share.Asker.IsLocal;
        var crowds = _shares.CountBy(static share => share.Asker.Address).ToDictionary();
        least = _shares.Where(isInReach)
            .Select(share => (Share: share, share.Worth, Crowd: crowds[share.Asker.Address]))
            .Where(other => Yields(other.Worth, other.Crowd, asker, byAddress))
            .OrderBy(static other => other.Worth).ThenByDescending(static other => other.Crowd)
            .FirstOrDefault().Share;
        // Strangers keep their places during a match. But however many they are, regular players get places in addition.
        return least is not null || asker.Worth == Worth.Regular && !IsWholeShare(asker, byAddress, byAccount)
            && _shares.Count(static share => share.Asker.Worth == Worth.Regular) < all;
    }
}
