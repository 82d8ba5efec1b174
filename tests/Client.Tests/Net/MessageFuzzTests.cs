/*
 * Feeds 6000 generated messages straight into the message handler of a running match, without a
 * server, and then checks that each remaining fighter still has a valid position. The fixed seed
 * repeats the same random choices.
 */
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Multiplayer;

namespace Client.Tests.Net;

public sealed class MessageFuzzTests : GameTest
{
    private readonly MessageFuzzer _messageFuzzer = new(seed: 1);

    [Theory]
    [InlineData(1)]
    [InlineData(25)]
    public void GameSurvivesRandomMessages(int level)
    {
        MatchSetup.Next = new(Level: level);
        Game.Load("GameLobby");
        RunUntil(() => GameMgr.ins!.GameHasStartForMap);
        for (var i = 0; i < 6000; i++)
        {
            var message = _messageFuzzer.Next();
            MultiPlayerMgr.ins!.Handle(MsgStream.Create(message, message.Length));
            // A frame after every 60 messages lets their effects meet physics and scripts.
            if (i % 60 == 0)
            {
                Game.RunFrames();
            }
        }
        Game.Run(2);
        Assert.All(GameMgr.ins!.characterAllList.Where(static fighter => fighter != null), static fighter => Assert.True(fighter.hipRig.position.IsVaild()));
    }
}
