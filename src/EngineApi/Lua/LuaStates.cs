/*
 * Keeps each state in a shared array at the index that is its ID, until Remove frees that ID for
 * reuse.
 */
namespace EngineApi.Lua;

/// <summary>Finds the state for calls from Lua, which only have its ID.</summary>
internal static class LuaStates
{
    private static readonly Lock s_lock = new();
    private static LuaState?[] s_states = new LuaState?[4];

    /// <summary>
    /// Takes no lock: growing copies the entries, so IDs keep their index.
    /// </summary>
    public static LuaState Get(int id) => s_states[id]!;

    public static int Add(LuaState state)
    {
        lock (s_lock)
        {
            var free = Array.IndexOf(s_states, null);
            if (free < 0)
            {
                // With all 4 slots taken, the ID becomes 4 and the length 8.
                free = s_states.Length;
                Array.Resize(ref s_states, free * 2);
            }
            s_states[free] = state;
            return free;
        }
    }

    public static void Remove(int id)
    {
        lock (s_lock)
        {
            s_states[id] = null;
        }
    }
}
