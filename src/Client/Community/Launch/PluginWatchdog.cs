using System.Collections;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Frees what a plug-in doesn't use any more, and ends it if it had to be stopped or fills the scene.</summary>
internal sealed class PluginWatchdog : ScriptBehaviour
{
    private const int MostObjects = 20_000;
    private const int MostComponents = 100_000;
    private const int MostLetters = 100_000;
    private const float LookEvery = 2;

    private double _next;
    private bool _isPainting;

    protected override void Start() => StartCoroutine(FinishPictures());

    protected override void Update()
    {
        if (LuaManager.scriptHost is not { } lua)
        {
            return;
        }
        using var work = PluginCrashHistory.Work();
        lua.ReleaseUnused();
        if (lua.StopCount > 0)
        {
            NimbraManager.Instance.End("it exceeded the time or memory limit");
        }
        else if (Time.unscaledTime >= _next)
        {
            _next = Time.unscaledTime + LookEvery;
            Count(lua);
        }
    }

    /// <summary>From here to the end of the frame, its panel is laid out and drawn.</summary>
    protected override void LateUpdate() => Paint(LuaManager.IsOpen);

    protected override void OnDestroy() => Paint(false);

    private IEnumerator FinishPictures()
    {
        for (var end = new WaitForEndOfFrame(); ; Paint(false))
        {
            yield return end;
        }
    }

    private void Paint(bool isPainting)
    {
        if (isPainting == _isPainting)
        {
            return;
        }
        _isPainting = isPainting;
        if (isPainting)
        {
            PluginCrashHistory.Mark?.Begin();
        }
        else
        {
            PluginCrashHistory.Mark?.End();
        }
    }

    private static void Count(LuaState lua)
    {
        lua.ResetObjectCount();
        var made = LuaManager.Made;
        if (made.Length > MostObjects || made.Sum(static place => place.GetComponents<Component>().Length) > MostComponents)
        {
            NimbraManager.Instance.End("it created too many objects");
        }
        else if (made.Sum(static place => place.GetComponent<Text>()?.text.Length ?? 0) > MostLetters)
        {
            NimbraManager.Instance.End("it shows too much text");
        }
        else if (lua.GetFreeHostBytes(0) < 0)
        {
            NimbraManager.Instance.End("it exceeded the memory limit");
        }
    }
}
