using Client.Player;

namespace Client.Ai;

/// <summary>Goes to one position, and tries detours when the bot is stuck.</summary>
public abstract class AIBehaviorGoTo(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>Seconds without progress after which the bot takes a short detour.</summary>
    private const float StuckTimeout = 1.6f;
    private const float MinProgress = 1;
    private const float DetourSeconds = 0.6f;

    private Vector3 _lastPosition;
    private double _lastProgressTime;
    private double _detourEnd;
    private int _detourDirection;

    public override void OnEnter()
    {
        base.OnEnter();
        ResetProgress();
    }

    /// <summary>Called while the bot waits on purpose, so that it doesn't count as stuck.</summary>
    protected void ResetProgress() => (_lastPosition, _lastProgressTime, _detourEnd) = (Hip, Now, 0);

    protected void Seek(Vector3 goal)
    {
        if (!IsWithin(Hip - _lastPosition, MinProgress, MinProgress))
        {
            (_lastPosition, _lastProgressTime) = (Hip, Now);
        }
        var ahead = Math.Sign(goal.z - Hip.z);
        if (Now < _detourEnd)
        {
            if (!Movement.Run(_detourDirection, goal: null))
            {
                Movement.Hop();
            }
        }
        else if (Now - _lastProgressTime > StuckTimeout)
        {
            (_lastProgressTime, _detourEnd, _detourDirection) = (Now, Now + DetourSeconds, Random.value < 0.5f ? ahead : -ahead);
        }
        else if (!Movement.GoTo(goal))
        {
            Movement.Run(ahead, goal: null);
        }
    }
}
