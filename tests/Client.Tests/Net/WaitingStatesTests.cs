/*
 * Checks that WaitingStates replaces an older state message by a newer one of the same kind, but
 * keeps each message about an event.
 */
using Client.Net;
using Wire.Battle;

namespace Client.Tests.Net;

public sealed class WaitingStatesTests
{
    [Fact]
    public void OfWhatTellsAStateOnlyTheNewestCountsAndOfWhatHappensEachOne()
    {
        var states = new WaitingStates();
        MsgStream[] all =
        [
            Received(new PlayerToBoss(1)), Received(new PlayerToPlainBoss(2)), Received(new PlayerToPlainBoss(3)), Received(new PlayerTakeDamage(1, 2, 50, 50)),
            Received(new PlayerToBoss(2)), Received(new PlayerToPlainBoss(3)), Received(new PlayerTakeDamage(1, 2, 50, 50)),
        ];
        Array.ForEach(all, states.Add);
        // Message 4 replaces 0 although their numbers differ, while PlayerToPlainBoss is kept per
        // number: 5 replaces 2, and 1 stays. The equal damage messages 3 and 6 both count.
        Assert.Equal([1, 3, 4, 5, 6], Enumerable.Range(0, all.Length).Where(i => states.Take(all[i])));

        // A message that was replaced before counts again once it is added anew.
        states.Add(all[0]);
        Assert.True(states.Take(all[0]));
    }

    private static MsgStream Received<T>(T message)
    {
        var bytes = BattleMessage.Pack(message).Bytes.ToArray();
        return MsgStream.Create(bytes, bytes.Length);
    }
}
