namespace Client.Data;

/// <summary>What the bosses can take, and those who fight them: hit points, and how many bars show them.</summary>
public sealed class ConfigBoss : ConfigBase
{
    /// <summary>A player who has become the boss, and the others in the level.</summary>
    public int _3V1BossHp = 1000;
    public int _3V1BossBloodBars = 5;
    public int _3V1NoneBossHp = 300;
    public int _3V1NoneBossBloodBars = 2;

    /// <summary>The boss that all players fight together, and they.</summary>
    public int _4VNPCBossHp = 1000;
    public int _4VNPCBossBloodBars = 5;
    public int _4VNPCNoneBossHp = 300;
    public int _4VNPCNoneBossBloodBars = 2;

    /// <summary>Points for who kills the boss.</summary>
    public int _4VNPCKillScore = 10;
    public int _3V1KillScore = 10;
}
