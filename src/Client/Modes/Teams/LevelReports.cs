using Client.Match;

namespace Client.Modes;

/// <summary>Tells the scripts which levels two teams have begun and ended, each once.</summary>
internal sealed class LevelReports
{
    private int _levels;
    private bool _isOpen;

    public void Begin()
    {
        _levels++;
        _isOpen = true;
        Tell(0);
    }

    public void End()
    {
        if (_isOpen)
        {
            _isOpen = false;
            Tell(1);
        }
    }

    private void Tell(int isOver) => Base.Events.ins.FireLua("data", "_Team2V2ReportData", $"{_levels}", GameMgr.ins?.GetCurrentCustomId() ?? "0", isOver);
}
