using System.Net;

namespace Server;

/// <summary>Who wants something. There is no account before the login.</summary>
internal readonly record struct Asker(IPAddress Address, long Uuid = 0);

/// <summary>
/// Something of which there is only so much for everybody, and less for one. Friends behind one router share an address, and the windows of this
/// machine share theirs, so an account may have less than an address.
/// </summary>
/// <param name="ofMachine">What this very machine may have in place of another address.</param>
internal sealed class Ration(int all, int ofAddress, int ofMachine, int ofAccount = int.MaxValue, TimeProvider? clock = null, TimeSpan comesBackAfter = default)
{
    private readonly Dictionary<IPAddress, int> _byAddress = [];
    private readonly Dictionary<long, int> _byAccount = [];
    private readonly Queue<(long When, Asker Asker)> _spent = [];
    private int _taken;

    public bool HasFor(Asker asker)
    {
        lock (_byAddress)
        {
            while (_spent.TryPeek(out var oldest) && clock!.GetElapsedTime(oldest.When) >= comesBackAfter)
            {
                GiveBack(_spent.Dequeue().Asker);
            }
            return Allows(asker, _taken, _byAddress.GetValueOrDefault(asker.Address), _byAccount.GetValueOrDefault(asker.Uuid));
        }
    }

    /// <summary>False for whoever has their share: then there is no use in others giving up theirs.</summary>
    public bool HasShareFor(Asker asker)
    {
        lock (_byAddress)
        {
            return Allows(asker, 0, _byAddress.GetValueOrDefault(asker.Address), _byAccount.GetValueOrDefault(asker.Uuid));
        }
    }

    /// <summary>What is taken has to be given back, unless it comes back by itself.</summary>
    public bool TryTake(Asker asker)
    {
        lock (_byAddress)
        {
            if (!HasFor(asker))
            {
                return false;
            }
            Count(asker, 1);
            if (clock is not null)
            {
                _spent.Enqueue((clock.GetTimestamp(), asker));
            }
            return true;
        }
    }

    public void GiveBack(Asker asker)
    {
        lock (_byAddress)
        {
            Count(asker, -1);
        }
    }

    /// <summary>Whether one more is fair, for things that are counted where they are kept.</summary>
    public bool Allows(Asker asker, long taken, long byAddress, long byAccount) =>
        taken < all && byAddress < (IPAddress.IsLoopback(asker.Address) ? ofMachine : ofAddress) && (asker.Uuid == 0 || byAccount < ofAccount);

    private void Count(Asker asker, int change)
    {
        _taken += change;
        Count(_byAddress, asker.Address, change);
        Count(_byAccount, asker.Uuid, change);
    }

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
}
