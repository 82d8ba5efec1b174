using Client.Match;

namespace Client.Modes;

/// <summary>Reports the start and the end of each level of a team match to the scripts, once each.</summary>
internal sealed class LevelReports
{
    private int _levelNumber;
    private bool _isOpen;

    public void Start()
    {
        _levelNumber++;
        _isOpen = true;
        Report(0);
    }

    public void End()
    {
        if (_isOpen)
        {
            _isOpen = false;
            Report(1);
        }
    }

    private void Report(int isOver) =>
        Base.Events.ins.FireLua("data", "_Team2V2ReportData", $"{_levelNumber}", GameMgr.ins?.GetCurrentCustomId() ?? "0", isOver);
}
