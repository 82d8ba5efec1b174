namespace Client.Ai;

/// <summary>The state machine of a character of the tutorial.</summary>
public sealed class APCFSMSystem : FSMSystem
{
    public APC? thisAPC { get; private set; }

    /// <summary>Binds it to its character and enters the first state. Without any state, it logs an error.</summary>
    public void Initialize(APC thisAPC)
    {
        this.thisAPC = thisAPC;
        if (currentFSMState is { } first)
        {
            first.DoBeforeEntering();
        }
        else
        {
            // "This state machine has no states."
            Debug.LogError("这个状态机没有任何状态");
        }
    }

    public override void Dispose()
    {
        thisAPC = null;
        base.Dispose();
    }
}
