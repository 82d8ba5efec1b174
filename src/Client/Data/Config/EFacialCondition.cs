namespace Client.Data;

/// <summary>What makes a bot show an emote. Emote tables use these names; a "member" is a teammate.</summary>
public enum EFacialCondition
{
    None = 0,
    Win = 1,
    Lose = 2,
    DeadBecauseOfMember = 3,
    DeadBecauseOfEnemy = 4,
    KillEnemy = 5,
    KillMember = 6,
    IdleTimeOut = 7,
}
