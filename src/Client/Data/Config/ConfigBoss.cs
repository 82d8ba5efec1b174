namespace Client.Data;

/// <summary>Hit points of bosses and of those who fight them, and the number of bars that show these points.</summary>
public sealed class ConfigBoss : ConfigBase
{
    /// <summary>When a player has become the boss: first the boss, then each of the others.</summary>
    public int _3V1BossHp = 1000;
    public int _3V1BossBloodBars = 5;
    public int _3V1NoneBossHp = 300;
    public int _3V1NoneBossBloodBars = 2;

    /// <summary>When all players fight a machine: first the machine, then each player.</summary>
    public int _4VNPCBossHp = 1000;
    public int _4VNPCBossBloodBars = 5;
    public int _4VNPCNoneBossHp = 300;
    public int _4VNPCNoneBossBloodBars = 2;

    /// <summary>Points for killing the boss.</summary>
    public int _4VNPCKillScore = 10;
    public int _3V1KillScore = 10;
}
