using System.Net;

namespace Server;

/// <summary>Who wants something. There is no account before the login.</summary>
internal readonly record struct Asker(IPAddress Address, long Uuid = 0, Worth Worth = Worth.New)
{
    public bool IsLocal => IPAddress.IsLoopback(Address);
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
    private readonly Dictionary<IPAddress, int> _byAddress = [];
    private readonly Dictionary<long, int> _byAccount = [];

    private readonly record struct Share(Asker Asker, IHolder? Holder, long When)
    {
        public Worth Worth => Holder?.Worth ?? Asker.Worth;
    }

    /// <summary>Whether they would get one now.</summary>
    public bool HasFor(Asker asker)
    {
        lock (_gate)
        {
            TakeBack();
            return IsFree(asker) || FindLeast(asker) >= 0 || IsAboveAll(asker);
        }
    }

    /// <summary>What is taken has to be given back, unless it comes back by itself.</summary>
    /// <param name="holder">Hears of it when it has to give way.</param>
    public bool TryTake(Asker asker, IHolder? holder = null)
    {
        IHolder? least = null;
        lock (_gate)
        {
            TakeBack();
            if (!IsFree(asker))
            {
                var at = FindLeast(asker);
                if (at >= 0)
                {
                    least = _shares[at].Holder;
                    Remove(at, 1);
                }
                else if (!IsAboveAll(asker))
                {
                    return false;
                }
            }
            _shares.Add(new(asker, holder, clock?.GetTimestamp() ?? 0));
            Count(asker, 1);
        }
        // Not behind the gate: it may wait for somebody who waits for this one.
        least?.GiveWay();
        return true;
    }

    /// <summary>Does nothing for whoever had to give way.</summary>
    public void GiveBack(IHolder holder)
    {
        lock (_gate)
        {
            if (_shares.FindIndex(share => share.Holder == holder) is >= 0 and var at)
            {
                Remove(at, 1);
            }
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
        worth < asker.Worth || worth == asker.Worth && own + 1 < crowd;

    private static void Count<T>(Dictionary<T, int> counts, T key, int change) where T : notnull
    {
        var count = counts.GetValueOrDefault(key) + change;
        if (count == 0)
        {
            counts.Remove(key);
        }
        else
        {
            counts[key] = count;
        }
    }

    private bool IsFree(Asker asker) => Allows(asker, _shares.Count, _byAddress.GetValueOrDefault(asker.Address), _byAccount.GetValueOrDefault(asker.Uuid));

    /// <summary>Whose place somebody gets, or -1. Whoever has a whole share only gets another one of their own.</summary>
    private int FindLeast(Asker asker)
    {
        var own = _byAddress.GetValueOrDefault(asker.Address);
        var (isWholeAccount, isWholeAddress) = (IsWholeShare(asker, 0, _byAccount.GetValueOrDefault(asker.Uuid)), IsWholeShare(asker, own, 0));
        var (least, worth, crowd) = (-1, Worth.Playing, 0);
        for (var i = 0; i < _shares.Count; i++)
        {
            var share = _shares[i];
            if (isWholeAccount ? share.Asker.Uuid != asker.Uuid : isWholeAddress ? !share.Asker.Address.Equals(asker.Address) : share.Asker.IsLocal)
            {
                continue;
            }
            var (otherWorth, otherCrowd) = (share.Worth, _byAddress[share.Asker.Address]);
            if (otherWorth < worth || otherWorth == worth && otherCrowd > crowd)
            {
                (least, worth, crowd) = (i, otherWorth, otherCrowd);
            }
        }
        return least >= 0 && worth < Worth.Playing && Yields(worth, crowd, asker, own) ? least : -1;
    }

    /// <summary>Strangers who are in a match stay, but however many they are, regular players find a place beside them.</summary>
    private bool IsAboveAll(Asker asker) => asker.Worth == Worth.Regular && _shares.Count(static share => share.Asker.Worth == Worth.Regular) < all
        && !IsWholeShare(asker, _byAddress.GetValueOrDefault(asker.Address), _byAccount.GetValueOrDefault(asker.Uuid));

    /// <summary>What comes back by itself.</summary>
    private void TakeBack()
    {
        var old = 0;
        while (clock is not null && old < _shares.Count && clock.GetElapsedTime(_shares[old].When) >= comesBackAfter)
        {
            old++;
        }
        Remove(0, old);
    }

    private void Remove(int first, int count)
    {
        for (var i = first; i < first + count; i++)
        {
            Count(_shares[i].Asker, -1);
        }
        _shares.RemoveRange(first, count);
    }

    private void Count(Asker asker, int change)
    {
        Count(_byAddress, asker.Address, change);
        Count(_byAccount, asker.Uuid, change);
    }
}
