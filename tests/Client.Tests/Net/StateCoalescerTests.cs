/*
 * Checks that StateCoalescer lets outdated states go but keeps repeated events, using messages
 * packed and wrapped as if received.
 */
using Client.Net;
using Wire.Battle;

namespace Client.Tests.Net;

public sealed class StateCoalescerTests
{
    [Fact]
    public void TakeKeepsNewestStateAndEveryEvent()
    {
        var coalescer = new StateCoalescer();
        // Despite their names, both messages about bosses are states, not events. Damage is an event.
        MsgStream[] all =
        [
            CreateReceived(new PlayerBecameBoss(1)), CreateReceived(new PlayerBecameBossOpponent(2)), CreateReceived(new PlayerBecameBossOpponent(3)),
                CreateReceived(new PlayerTakeDamage(1, 2, 50, 50)),
            CreateReceived(new PlayerBecameBoss(2)), CreateReceived(new PlayerBecameBossOpponent(3)), CreateReceived(new PlayerTakeDamage(1, 2, 50, 50)),
        ];
        Array.ForEach(all, coalescer.Add);
        // Message 0 is replaced by 4, and 2 by 5, which is about the same opponent. Message 1
        // concerns another opponent and stays. The equal damage messages 3 and 6 both count.
        Assert.Equal([1, 3, 4, 5, 6], Enumerable.Range(0, all.Length).Where(i => coalescer.TakeIfNewest(all[i])));

        coalescer.Add(all[0]);
        // A state that was outdated before is the newest again once it's added anew.
        Assert.True(coalescer.TakeIfNewest(all[0]));
    }

    private static MsgStream CreateReceived<T>(T message)
    {
        var bytes = BattleMessage.Pack(message).Bytes.ToArray();
        return MsgStream.Create(bytes, bytes.Length);
    }
}
