/*
 * Ends a running plug-in through NimbraManager once it was stopped or has outgrown a limit. While
 * a script host exists, Update calls Collect each frame, then looks at Stops; only when that is
 * zero, and two seconds after the last look, does Count compare objects, components, letters and
 * host bytes with their limits.
 */
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Tidies up after a plug-in; ends it when it had to be stopped, or fills the scene.</summary>
internal sealed class PluginGuard : ScriptBehaviour
{
    private const int MostObjects = 20_000;
    private const int MostComponents = 100_000;
    private const int MostLetters = 100_000;
    private const float LookEvery = 2;

    private float _next;

    protected override void Update()
    {
        if (LuaManager.scriptHost is not { } lua)
        {
            return;
        }
        lua.Collect();
        if (lua.Stops > 0)
        {
            NimbraManager.Instance.End("it takes too much time or memory");
        }
        else if (Time.unscaledTime >= _next)
        {
            _next = Time.unscaledTime + LookEvery;
            Count(lua);
        }
    }

    private static void Count(LuaState lua)
    {
        lua.BeginCount();
        var made = LuaManager.Made;
        // Exactly 20,000 objects still pass; with 20,001 the components aren't summed at all, and
        // the first limit exceeded gives the reason.
        if (made.Length > MostObjects || made.Sum(static place => place.GetComponents<Component>().Length) > MostComponents)
        {
            NimbraManager.Instance.End("it makes too many objects");
        }
        else if (made.Sum(static place => place.GetComponent<Text>()?.text.Length ?? 0) > MostLetters)
        {
            NimbraManager.Instance.End("it writes too much");
        }
        else if (lua.HostBytes > LuaManager.MostHostBytes)
        {
            NimbraManager.Instance.End("it takes too much memory");
        }
    }
}
