using Client.Player;

namespace Client.Ai;

/// <summary>Wants to be at one place, and tries everything to get there.</summary>
public abstract class AIBehaviorQuest(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>Seconds without progress after which the bot tries something else for a moment.</summary>
    private const float Patience = 1.6f;
    private const float LeastWay = 1;
    private const float Detour = 0.6f;

    private Vector3 _place;
    private double _since;
    private double _detourEnds;
    private int _detour;

    public override void OnEnter()
    {
        base.OnEnter();
        Rest();
    }

    /// <summary>Called while the bot stands about on purpose, which is no reason to try something else.</summary>
    protected void Rest() => (_place, _since, _detourEnds) = (Hip, Now, 0);

    protected void Seek(Vector3 goal)
    {
        if (!IsWithin(Hip - _place, LeastWay, LeastWay))
        {
            (_place, _since) = (Hip, Now);
        }
        var ahead = Math.Sign(goal.z - Hip.z);
        if (Now < _detourEnds)
        {
            if (!Movement.Run(_detour, null))
            {
                Movement.Hop();
            }
        }
        else if (Now - _since > Patience)
        {
            (_since, _detourEnds, _detour) = (Now, Now + Detour, Random.value < 0.5f ? ahead : -ahead);
        }
        else if (!Movement.GoTo(goal))
        {
            Movement.Run(ahead, null);
        }
    }
}
