/*
 * While a script host exists, Update releases unused values each frame and has NimbraManager
 * terminate the plug-in after a stop or, at a check every two seconds, for exceeding a limit.
 * Separately, LateUpdate begins a mark in PluginCrashHistory while the panel is open, and the
 * coroutine from Start ends it when the frame does, so that a crash while drawing counts against
 * the plug-in.
 */
using System.Collections;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Releases a plug-in's Lua values that the game no longer uses, and terminates a plug-in that exceeds a limit.</summary>
internal sealed class PluginWatchdog : ScriptBehaviour
{
    private const int MaxObjects = 20_000;
    private const int MaxComponents = 100_000;
    private const int MaxCharacters = 100_000;
    private const float CheckInterval = 2;

    private double _nextCheckAt;
    private bool _isDrawing;

    protected override void Start() => StartCoroutine(EndDrawingEachFrame());

    protected override void Update()
    {
        if (LuaManager.scriptHost is not { } lua)
        {
            return;
        }
        // Held until Update returns, so it covers the release, the checks and Terminate.
        using var work = PluginCrashHistory.MarkRiskyWork();
        lua.ReleaseUnused();
        if (lua.StopCount > 0)
        {
            NimbraManager.Instance.Terminate("it exceeded the time or memory limit");
        }
        else if (Time.unscaledTime >= _nextCheckAt)
        {
            _nextCheckAt = Time.unscaledTime + CheckInterval;
            CheckLimits(lua);
        }
    }

    /// <summary>From here to the end of the frame, the engine lays out and draws the plug-in's panel.</summary>
    protected override void LateUpdate() => SetDrawing(LuaManager.IsPanelOpen);

    /// <summary>
    /// Ends a mark that LateUpdate has begun if the object goes before the coroutine can.
    /// </summary>
    protected override void OnDestroy() => SetDrawing(false);

    private IEnumerator EndDrawingEachFrame()
    {
        // SetDrawing is the loop's iterator, so it runs only after each wait is over.
        for (var end = new WaitForEndOfFrame(); ; SetDrawing(false))
        {
            yield return end;
        }
    }

    private void SetDrawing(bool isDrawing)
    {
        // LateUpdate and the coroutine both call this every frame; letting only changes through
        // makes Begin and End alternate.
        if (isDrawing == _isDrawing)
        {
            return;
        }
        _isDrawing = isDrawing;
        if (isDrawing)
        {
            PluginCrashHistory.Marker?.Begin();
        }
        else
        {
            PluginCrashHistory.Marker?.End();
        }
    }

    private static void CheckLimits(LuaState lua)
    {
        lua.ResetSandboxCounters();
        var created = LuaManager.CreatedObjects;
        if (created.Length > MaxObjects || created.Sum(static item => item.GetComponents<Component>().Length) > MaxComponents)
        {
            NimbraManager.Instance.Terminate("it created too many objects");
        }
        else if (created.Sum(static item => item.GetComponent<Text>()?.text.Length ?? 0) > MaxCharacters)
        {
            NimbraManager.Instance.Terminate("it shows too much text");
        }
        else if (lua.GetFreeMemoryBudget(needed: 0) < 0)
        {
            NimbraManager.Instance.Terminate("it exceeded the memory limit");
        }
    }
}
