namespace Client.Ai;

/// <summary>The behaviors of bots. Below 100, a higher one may interrupt a lower one; those from 101 on are the pastimes of an idle bot.</summary>
public enum EBehavior
{
    Idle = 1,
    /// <summary>Only for a stuck bot: it hops, and runs a little to a random side.</summary>
    Walk = 2,
    Chase = 3,
    PickUpWeapon = 4,
    /// <summary>Fights with fists or a melee weapon.</summary>
    Beat = 5,
    Shoot = 6,
    Race = 7,
    /// <summary>Fights the machine boss together with the players.</summary>
    FightBoss = 8,
    /// <summary>The bot itself is the boss.</summary>
    BeBoss = 9,
    /// <summary>Fetches the soul of a dead teammate, or the hat that turns a fighter into the boss.</summary>
    FetchObjective = 10,
    /// <summary>Runs from a black hole.</summary>
    Flee = 11,
    /// <summary>Not a behavior: it splits the two groups.</summary>
    Splite = 100,
    LeafIdle = 101,
    LeafRunL = 102,
    LeafRunR = 103,
    LeafAttackL = 104,
    LeafAttackR = 105,
}
