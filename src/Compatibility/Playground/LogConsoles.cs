/*
 * Creates the log window from its template and switches the log on, then writes sample entries by
 * two routes: three numbered lines through GUILog, and a plain message, a warning and an error
 * through Debug.
 */
using Client.Core;
using EngineApi.EventSystems;

namespace Client.Playground;

/// <summary>A demo scene with the log windows for developers.</summary>
public static class LogConsoles
{
    [PlaygroundScene("log", "The log over the game: open it with the button.")]
    public static void Build()
    {
        new GameObject("Events").AddComponent<EventSystem>();
        var console = Template.Load("UI/log.template").Instantiate();
        console.GetComponent<VisualizationLog>()!.isShowLog = true;
        for (var i = 1; i <= 3; i++)
        {
            GUILog.intsance.Log("Line " + i);
        }
        Debug.Log("A fighter fell off the stage 从舞台掉下去了");
        Debug.LogWarning("The stage is getting narrow");
        Debug.LogError("The stage is gone");
    }
}
