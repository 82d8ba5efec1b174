using System.Collections;

namespace EngineApi.Lua;

/// <summary>Adds StartCoroutine, WaitForSeconds and related functions for scripts.</summary>
public static class LuaCoroutines
{
    /// <param name="runner">When it is destroyed, waiting scripts never continue.</param>
    public static void AddTo(LuaState lua, ScriptBehaviour runner)
    {
        using var host = lua.Runtime.CreateModule(new Dictionary<string, LuaOperation>
        {
            ["wait"] = (state, _) =>
            {
                var instruction = ReadInstruction(state);
                // As a coroutine of its own: the routine may end before the script is suspended, or fail, and the script has to continue anyway.
                var task = instruction is IEnumerator routine ? runner.StartCoroutine(routine) : null;
                var resume = LuaConverter<LuaFunction>.Instance.Read(state, 3)!;
                state.Objects.Push(runner.StartCoroutine(Wait(task ?? instruction, task, resume)));
                return 1;
            },
            ["stop"] = static (state, _) =>
            {
                (state.Objects.Get(1) as Coroutine)?.Stop();
                return 0;
            },
            // Reports an error that has ended a script's coroutine.
            ["fail"] = static (state, _) =>
            {
                state.Report(state.CreateException(LuaString.Read(state, 1)!));
                return 0;
            },
        });
        lua.Runtime.RunScript<LuaTable>("waits", host)?.Dispose();
    }

    private static object? ReadInstruction(LuaState lua) => LuaString.Read(lua, 1) switch
    {
        "seconds" => new WaitForSeconds(LuaConverter<float>.Instance.Read(lua, 2)),
        "step" => new WaitForFixedUpdate(),
        "end" => new WaitForEndOfFrame(),
        _ => lua.Objects.Get(2),
    };

    /// <param name="coroutine">Is stopped when the wait ends.</param>
    private static IEnumerator Wait(object? instruction, Coroutine? coroutine, LuaFunction resume)
    {
        using (resume)
        {
            try
            {
                yield return instruction;
            }
            finally
            {
                coroutine?.Stop();
            }
            resume.TryCall();
        }
    }
}
