/*
 * Floods a started match with 6000 generated messages, and checks that the game survives with
 * valid fighter positions.
 */
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Multiplayer;

namespace Client.Tests.Net;

public sealed class NonsenseTests : GameTest
{
    private readonly Nonsense _nonsense = new(seed: 1);

    [Theory]
    [InlineData(1)]
    [InlineData(25)]
    public void NothingThatArrivesEndsTheGame(int level)
    {
        MatchSetup.Next = new(Level: level);
        Host.Load("GameLobby");
        Until(() => GameMgr.ins!.GameHasStartForMap);
        for (var i = 0; i < 6000; i++)
        {
            var message = _nonsense.Next();
            MultiPlayerMgr.ins!.Handle(MsgStream.Create(message, message.Length));
            // One step per 60 messages makes 100 steps, so that the game also has to simulate what
            // the messages did in between.
            if (i % 60 == 0)
            {
                Host.Step();
            }
        }
        Host.Run(2);
        Assert.All(GameMgr.ins!.characterAllList.Where(static fighter => fighter != null), static fighter => Assert.True(fighter.hipRig.position.IsVaild()));
    }
}
