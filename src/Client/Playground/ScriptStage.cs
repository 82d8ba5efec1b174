/*
 * Opens an empty demo scene and leaves its content to a Lua script. ScriptStarter checks in each
 * frame whether LuaMgr has a Lua state, and runs the script once it does.
 */
using Client.Script;

namespace Client.Playground;

/// <summary>A scene in which a script creates the objects.</summary>
internal static class ScriptStage
{
    [PlaygroundScene("scripts", "A fountain written in Lua: content/lua/playground/fountain.lua.")]
    private static void Build()
    {
        DemoScene.Open();
        new GameObject("Scripts").AddComponent<LuaMgr>();
        new GameObject("Fountain").AddComponent<ScriptStarter>();
    }

    private sealed class ScriptStarter : ScriptBehaviour
    {
        protected override void Update()
        {
            if (LuaMgr.ins?.luaState is not null)
            {
                LuaMgr.TryEvalLuaScript("require 'playground/fountain'");
                // Stops further updates, so the script is started only once.
                enabled = false;
            }
        }
    }
}
