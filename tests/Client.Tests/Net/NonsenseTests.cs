using System.Reflection;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Modes;
using Wire.Battle;

namespace Client.Tests.Net;

public sealed class NonsenseTests : GameTest
{
    [Fact]
    public void NothingThatArrivesEndsTheGame()
    {
        MatchTicket.Next = new(Level: 1);
        Host.Load("GameLobby");
        Until(() => GameMgr.ins!.GameHasStartForMap);
        var kinds = typeof(PlayerStatus).Assembly.GetTypes().Select(static type => type.GetCustomAttribute<MessageAttribute>()).OfType<MessageAttribute>().ToArray();
        var random = new System.Random(1);
        for (var i = 0; i < 6000; i++)
        {
            var kind = kinds[i % kinds.Length];
            byte[] fields = new byte[random.Next(60)];
            random.NextBytes(fields);
            // Small numbers name things that exist.
            for (var at = 0; at < fields.Length; at++)
            {
                fields[at] = random.Next(3) > 0 ? (byte)random.Next(5) : fields[at];
            }
            byte[] message = [1, (byte)kind.Type, (byte)kind.Custom, (byte)kind.Logic, 0, .. fields];
            MultiPlayerMgr.ins!.Handle(MsgStream.Create(message, message.Length));
            if (i % 60 == 0)
            {
                Host.Step();
            }
        }
        Host.Run(2);
        Assert.All(GameMgr.ins!.characterAllList.Where(static fighter => fighter != null), static fighter => Assert.True(fighter.hipRig.position.IsVaild()));
    }
}
