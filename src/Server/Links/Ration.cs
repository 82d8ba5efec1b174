using System.Net;

namespace Server;

/// <summary>Who wants something. There is no account before the login.</summary>
internal readonly record struct Asker(IPAddress Address, long Uuid = 0, Worth Worth = Worth.New)
{
    /// <summary>From this very machine. Before the login only the address speaks for that, which forwarders have, too.</summary>
    public bool IsLocal { get; init; } = IPAddress.IsLoopback(Address);
}

/// <summary>
/// Something of which there is only so much for everybody, and less for one. Friends behind one router share an address, and the windows of this
/// machine share theirs, so an account may have less than an address.
/// <para>
/// However many addresses somebody takes, friends find a place: an address never has more than it leaves to others. Where that isn't enough, whoever
/// deserves it least gives way: those who don't use what they have, then strangers, and first those whose address has most.
/// </para>
/// </summary>
/// <param name="ofMachine">What this very machine may have in place of another address, whatever others have.</param>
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

    /// <summary>Whether they would get one now.</summary>
    public bool HasFor(Asker asker)
    {
        lock (_gate)
        {
            return HasRoom(asker, out var _);
        }
    }

    /// <summary>What is taken has to be given back, unless it comes back by itself.</summary>
    /// <param name="holder">Hears of it when it has to give way.</param>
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
        // Not behind the gate: it may wait for somebody who waits for this one.
        least?.Holder?.GiveWay();
        return true;
    }

    /// <summary>Does nothing for whoever had to give way.</summary>
    public void GiveBack(IHolder holder)
    {
        lock (_gate)
        {
            _shares.RemoveAll(share => share.Holder == holder);
        }
    }

    /// <summary>Whether one more is fair, for things that are counted where they are kept.</summary>
    public bool Allows(Asker asker, long taken, long byAddress, long byAccount) =>
        !IsWholeShare(asker, byAddress, byAccount) && (asker.IsLocal || byAddress < all - taken);

    /// <summary>They have all that they may have, however much there is.</summary>
    public bool IsWholeShare(Asker asker, long byAddress, long byAccount) =>
        byAddress >= (asker.IsLocal ? ofMachine : ofAddress) || asker.Uuid != 0 && byAccount >= ofAccount;

    /// <summary>Whether somebody has to give way.</summary>
    /// <param name="crowd">What their address has...</param>
    /// <param name="own">...and that of whoever asks.</param>
    public bool Yields(Worth worth, long crowd, Asker asker, long own) =>
        worth < Worth.Playing && (worth < asker.Worth || worth == asker.Worth && own + 1 < crowd);

    /// <param name="least">Whose place they get, when none is free for them.</param>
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
        // Whoever has a whole share only gets another one of their own.
        Func<Share, bool> isInReach = IsWholeShare(asker, 0, byAccount) ? share => share.Asker.Uuid == asker.Uuid
            : IsWholeShare(asker, byAddress, 0) ? share => share.Asker.Address.Equals(asker.Address)
            : static share => !share.Asker.IsLocal;
        var crowds = _shares.CountBy(static share => share.Asker.Address).ToDictionary();
        least = _shares.Where(isInReach)
            .Select(share => (Share: share, share.Worth, Crowd: crowds[share.Asker.Address]))
            .Where(other => Yields(other.Worth, other.Crowd, asker, byAddress))
            .OrderBy(static other => other.Worth).ThenByDescending(static other => other.Crowd)
            .FirstOrDefault().Share;
        // Strangers who are in a match stay, but however many they are, regular players find a place beside them.
        return least is not null || asker.Worth == Worth.Regular && !IsWholeShare(asker, byAddress, byAccount)
            && _shares.Count(static share => share.Asker.Worth == Worth.Regular) < all;
    }
}
