using Client.Multiplayer;
using Client.Player;
using Wire.Battle;

namespace Client.Tests.Player;

/// <summary>The statuses that clients continually send each other about their fighters.</summary>
public sealed class PlayerStatusTests : TwoFightersTest
{
    [Fact]
    public void StatusesApplyInTheNextFrame()
    {
        var connection = Connect(isHost: false);
        // Players who are alone handle all messages in one frame. With others there is a time limit, which a busy computer may exceed.
        connection.IsAlone = true;
        new GameObject("Battle").AddComponent<MultiPlayerMgr>().AddSyncPlayer(Other.syncPlayer);
        // The second status arrives at the same moment, and doesn't undo the first.
        foreach (var moves in new[] { MotivationStatus.TerrainJump, MotivationStatus.GoLSide })
        {
            var status = new PlayerStatus(new(Other.hipRig.position), 0, (byte)moves, new(Vector3.forward), AttackState.None, default, default);
            var message = BattleMessage.Pack(new RemotePlayerStatus(2, status)).Bytes.ToArray();
            connection.Incoming.Enqueue(MsgStream.Create(message, message.Length));
        }
        RunSteps(1);
        Assert.True(Other.hipRig.velocity.y > 5);
        Assert.Equal(MotivationStatus.GoLSide, Other.motivationStatus);
    }

    /// <summary>Most displays show more frames than there are physics steps, and not exactly sixty a second.</summary>
    [Fact]
    public void TurningRunnersAreNeverReportedAsStanding()
    {
        var connection = Connect(isHost: false);
        Me.playerOpt.input = new MoveInput(-1, 0, false);
        RunSteps(1);
        Assert.Single(connection.Sent.OfType<LocalPlayerStatus>());
        for (var turn = 0; turn < 10; turn++)
        {
            Me.playerOpt.input = new MoveInput(turn % 2 * 2 - 1, 0, false);
            Game.RunFrames(55 + turn, 1 / 59f);
        }
        // Both directions at once would also count as standing.
        Assert.Equal([MotivationStatus.GoLSide, MotivationStatus.GoRSide],
            connection.Sent.OfType<LocalPlayerStatus>().Select(static sent => (MotivationStatus)sent.Status.Move).Distinct());
    }

    [Fact]
    public void LastMoveIsKeptUntilSent()
    {
        Me.playerOpt.input = new MoveInput(-1, 0, false);
        RunSteps(1);
        Me.playerOpt.input = default;
        RunSteps(1);
        Assert.Equal(MotivationStatus.GoLSide, Me.motivationStatus);
        Me.Jump(isForced: false, asWallJump: false);
        Assert.Equal(MotivationStatus.TerrainJump, Me.motivationStatus);
    }

    /// <param name="arriving">Which of the first three statuses arrive, and in what order.</param>
    /// <param name="gap">Physics steps between the first two that arrive: on a TCP connection, all wait for one that got lost.</param>
    [Theory]
    [InlineData("012", 1)]
    [InlineData("012", 16)]
    [InlineData("2", 1)]
    [InlineData("1", 1)]
    [InlineData("120", 1)]
    public void RemoteJumpsHappenOnceDespitePacketLoss(string arriving, int gap)
    {
        var connection = Connect(isHost: false);
        Me.playerOpt.input = new MoveInput(0, 0, true);
        RunSteps(1);
        Me.playerOpt.input = default;
        RunSteps(10);
        var statuses = connection.Sent.OfType<LocalPlayerStatus>().SkipWhile(static sent => sent.Status.Move == 0).ToArray();
        var jumps = 0;
        Other.Jumped += () => jumps++;
        foreach (var sent in arriving.Select(digit => statuses[digit - '0']).Concat(statuses[3..]))
        {
            Other.syncPlayer.SyncNewPlayerStstus(sent.Status);
            RunSteps(gap);
            gap = 1;
        }
        Assert.Equal(1, jumps);
    }

    /// <summary>On an ordinary connection several statuses arrive at once, and then none for a while.</summary>
    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 2)]
    public void RemoteRunnersMoveSmoothlyDespiteJitter(bool isHost, int gap)
    {
        Connect(isHost);
        Me.playerOpt.input = new MoveInput(-1, 0, false);
        var direction = Other.hipRig.position - Me.hipRig.position;
        List<float> steps = [];
        for (var i = 0; i < 75; i++)
        {
            if (i % gap == 0)
            {
                ReceiveStatus(Other, Me.syncPlayer.MeanPosition + direction, MotivationStatus.GoLSide);
            }
            var before = Other.syncPlayer.MeanPosition.z;
            RunSteps(1);
            steps.Add(Other.syncPlayer.MeanPosition.z - before);
        }
        Assert.All(steps[25..], static step => Assert.InRange(step, 0.1f, 0.2f));
        Assert.All(steps[25..^1].Zip(steps[26..]), static pair => Assert.InRange(pair.Second - pair.First, -0.03f, 0.03f));

        ReceiveStatus(Other, Other.syncPlayer.MeanPosition, MotivationStatus.Nothing);
        RunSteps(1);
        Assert.Equal(0, Other.info.stepStatus);
    }

    /// <summary>The host decides what fighters run into: a copy that runs too far there would hit what its player never reached.</summary>
    [Fact]
    public void CopiesOnTheHostDoNotOvershootTurns()
    {
        Restart();
        var (original, copy) = (CreateFighter(new Vector3(0, 0.1f, 0)), CreateFighter(new Vector3(3, 0.1f, 0)));
        copy.info.luuid = -1;
        RunSeconds(1);
        Connect(isHost: true);
        var direction = copy.syncPlayer.MeanPosition - original.syncPlayer.MeanPosition;
        var (farthestOriginal, farthestCopy) = (0f, 0f);
        for (var i = 0; i < 75; i++)
        {
            var hasTurned = i > 40;
            original.playerOpt.input = new MoveInput(hasTurned ? -1 : 1, 0, false);
            if (i % 4 == 0)
            {
                ReceiveStatus(copy, original.syncPlayer.MeanPosition + direction, hasTurned ? MotivationStatus.GoLSide : MotivationStatus.GoRSide);
            }
            RunSteps(1);
            (farthestOriginal, farthestCopy) =
                (Math.Min(farthestOriginal, original.syncPlayer.MeanPosition.z + direction.z), Math.Min(farthestCopy, copy.syncPlayer.MeanPosition.z));
        }
        Assert.InRange(farthestOriginal - farthestCopy, 0, 0.12f);
    }

    [Fact]
    public void FlyingCopiesStayNearReportedPositions()
    {
        Connect(isHost: false);
        Other.flyAble = true;
        var position = Other.syncPlayer.MeanPosition;
        for (var i = 0; i < 50; i++)
        {
            position.y += 0.16f;
            ReceiveStatus(Other, position, MotivationStatus.Nothing);
            RunSteps(1);
        }
        Assert.InRange(position.y - Other.syncPlayer.MeanPosition.y, 0, 0.35f);
    }

    private static void ReceiveStatus(PlayerRootScript copy, Vector3 position, MotivationStatus moves) => copy.syncPlayer.SyncNewPlayerStstus(
        new PlayerStatus(new(position), 0, (byte)moves, new(Vector3.forward), AttackState.None, default, default));
}
