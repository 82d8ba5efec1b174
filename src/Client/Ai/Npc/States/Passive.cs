using Client.Data;

namespace Client.Ai;

/// <summary>Stands still.</summary>
public sealed class Idle_0 : NpcState
{
    public Idle_0() => stateID = (int)StateID.Idle_0;
}

/// <summary>Stays on the ground, dead.</summary>
public sealed class Death_0 : NpcState
{
    public Death_0() => stateID = (int)StateID.Death_0;
}
