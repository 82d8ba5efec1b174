using Client.Core;
using Client.MapObjects;
using Wire.Battle;
using Stopwatch = System.Diagnostics.Stopwatch;

namespace Client.Multiplayer;

/// <summary>
/// Synchronizes the objects of a match between all clients. There is one in each battle scene. It passes received messages to their handlers before
/// the fighters move, so that the same frame shows the effect.
/// </summary>
[ExecutionOrder(ExecutionOrderAttribute.BeforeSteps)]
public sealed partial class MultiPlayerMgr : SceneSingleton<MultiPlayerMgr>
{
    /// <summary>The part of a frame's time for messages: they may slow the game down, but not stop it. Long frames have more to catch up on.</summary>
    private const float MessageFrameShare = 0.25f;
    private const float MinMessageTime = 0.004f;
    private const float MaxMessageTime = 0.05f;

    private readonly PoseBatch _poses;

    public MultiPlayerMgr()
    {
        LateJoin = new LateJoinSync(this);
        Spawns = new SpawnLog(this);
        _poses = new PoseBatch(this);
    }

    /// <summary>The handlers of messages; each feature registers its own at startup.</summary>
    public static MessageRouter<MultiPlayerMgr> Messages { get; } = new(reportsUnhandled: true);

    public LateJoinSync LateJoin { get; }

    public SpawnLog Spawns { get; }

    protected override void Update()
    {
        if (SharedTime.MissedTime is > 0 and var missed)
        {
            AdvanceLifetimes(missed);
        }
        var startedAt = Stopwatch.GetTimestamp();
        var timeLimit = TimeSpan.FromSeconds(Math.Clamp(Time.unscaledDeltaTime * MessageFrameShare, MinMessageTime, MaxMessageTime));
        // The rest waits for the next frame, in order. Without other clients there is no limit: nobody can send too much, and a match has to be reproducible.
        while ((IBattleConnection.Live.IsAlone || Stopwatch.GetElapsedTime(startedAt) < timeLimit) && IBattleConnection.Live.PickOneMsg() is { } message)
        {
            Handle(message);
        }
    }

    /// <summary>Runs at the end of the frame, so that the other clients get the poses of this frame, not of the previous one.</summary>
    protected override void LateUpdate() => _poses.Run();

    protected override void OnApplicationPause(bool paused)
    {
        if (!paused && IBattleConnection.Live.IsNetwork)
        {
            // The level may have changed meanwhile.
            IBattleConnection.Live.Request(new MatchStateRequest());
        }
    }

    /// <summary>Handles a message. Invalid ones are logged, and the game goes on.</summary>
    internal void Handle(MsgStream message)
    {
        try
        {
            if (Messages.Route(this, message) == RouteResult.Broken)
            {
                Debug.LogWarning($"Ignored invalid message: {message.Type} {(message.IsCustomCmd ? message.CustomType : null)}");
            }
        }
        catch (Exception e)
        {
            // One bad message must not keep the others waiting.
            Debug.LogException(e);
        }
        MsgStreamPool.DeAlloc(message);
    }
}
