using Client.Core;
using Client.MapObjects;
using Wire.Battle;
using Stopwatch = System.Diagnostics.Stopwatch;

namespace Client.Links;

/// <summary>
/// Keeps the things of a battle alike on all machines. One in each battle scene. Whatever arrives goes to the feature that has asked for it, and before
/// the fighters move: so the next picture shows it.
/// </summary>
[ExecutionOrder(ExecutionOrder.BeforeSteps)]
public sealed partial class MultiPlayerMgr : SceneSingleton<MultiPlayerMgr>
{
    /// <summary>
    /// Of a frame's time: what others say may slow the game down, but not stop it. Long frames have more to make up for.
    /// </summary>
    private const float ShareOfFrame = 0.25f;
    private const float LeastTime = 0.004f;
    private const float MostTime = 0.05f;

    private readonly PoseBatch _poses;

    public MultiPlayerMgr()
    {
        Past = new LevelPast(this);
        Births = new LevelBirths(this);
        _poses = new PoseBatch(this);
    }

    /// <summary>Who does what with a message; each feature adds its own at the start of the program.</summary>
    public static MessageRouter<MultiPlayerMgr> Messages { get; } = new(hasAll: true);

    public LevelPast Past { get; }

    public LevelBirths Births { get; }

    protected override void Update()
    {
        if (SharedTime.Missed is > 0 and var missed)
        {
            AgeSpawned(missed);
        }
        var began = Stopwatch.GetTimestamp();
        var time = TimeSpan.FromSeconds(Math.Clamp(Time.unscaledDeltaTime * ShareOfFrame, LeastTime, MostTime));
        // The rest waits for the next frame, in its order. In a room of this very program there are no strangers, and the same game goes the same way.
        while ((IBattleLink.Live.IsAlone || Stopwatch.GetElapsedTime(began) < time) && IBattleLink.Live.PickOneMsg() is { } message)
        {
            Handle(message);
        }
    }

    /// <summary>Others hear where things are now, not where they were before this frame.</summary>
    protected override void LateUpdate() => _poses.Run();

    protected override void OnApplicationPause(bool paused)
    {
        if (!paused && IBattleLink.Live.IsNetwork)
        {
            // Much may have happened meanwhile.
            IBattleLink.Live.Ask(new BackAgain());
        }
    }

    /// <summary>Whatever it says, the game goes on.</summary>
    internal void Handle(MsgStream message)
    {
        try
        {
            if (Messages.Route(this, message) == RouteResult.Broken)
            {
                Debug.LogWarning($"A message was good for nothing: {message.Type} {(message.IsCustomCmd ? message.CustomType : null)}");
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
