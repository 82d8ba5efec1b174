using EngineApi.EventSystems;

namespace Client.Modes;

/// <summary>Detects use of the on-screen controls: when a touch begins, and about once per second while it lasts.</summary>
internal sealed class ScreenControlDetector
{
    private const float ReportInterval = 1;

    private float _sinceLastReport;

    public bool ShouldReportUse()
    {
        if (Input.touchCount > 0 && Input.GetTouch(0) is { phase: TouchPhase.Began } first)
        {
            return EventSystem.current is { } events && events.IsPointerOverGameObject(first.fingerId);
        }
        _sinceLastReport += Time.deltaTime;
        if (_sinceLastReport <= ReportInterval)
        {
            return false;
        }
        _sinceLastReport = 0;
        return Input.touchCount > 0 && Input.GetTouch(0).phase is TouchPhase.Stationary or TouchPhase.Moved
            && EventSystem.current is { } system && system.IsPointerOverGameObject();
    }
}
