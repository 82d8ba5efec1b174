/*
 * Counts open links per address and in total under one lock; a caller owes one Remove for each
 * TryAdd that returned true, and none for a refusal.
 */
using System.Net;

namespace Server;

/// <summary>How many links there are, so that nobody can take them all.</summary>
internal sealed class LinkCounter
{
    private const int Most = 128;
    private const int MostFromHere = 64;
    private const int MostFromOne = 16;

    private readonly Dictionary<IPAddress, int> _byAddress = [];
    private int _all;

    public bool TryAdd(IPAddress address)
    {
        lock (_byAddress)
        {
            var known = _byAddress.GetValueOrDefault(address);
            // An ordinary address with 16 links is refused its 17th, loopback its 65th, and anyone
            // once 128 are open.
            if (_all >= Most || known >= (IPAddress.IsLoopback(address) ? MostFromHere : MostFromOne))
            {
                return false;
            }
            _all++;
            _byAddress[address] = known + 1;
            return true;
        }
    }

    public void Remove(IPAddress address)
    {
        lock (_byAddress)
        {
            _all--;
            if (--_byAddress[address] == 0)
            {
                _byAddress.Remove(address);
            }
        }
    }
}
