namespace Client.Ai;

/// <summary>The behaviors of bots. Below 100, a higher one may interrupt a lower one; those from 101 on are the pastimes of an idle bot.</summary>
public enum EBehavior
{
    Idle = 1,
    Walk = 2,
    Chase = 3,
    PickUpWeapon = 4,
    Beat = 5,
    Shoot = 6,
    Race = 7,
    FightBoss = 8,
    PlayBoss = 9,
    Fetch = 10,
    Flee = 11,
    /// <summary>Not a behavior: it separates the two groups.</summary>
    Splite = 100,
    LeafIdle = 101,
    LeafRunL = 102,
    LeafRunR = 103,
    LeafAttackL = 104,
    LeafAttackR = 105,
}
