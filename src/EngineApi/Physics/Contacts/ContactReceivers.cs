namespace EngineApi;

/// <summary>Sends the events of a collider to the behaviours on its object and on its body's.</summary>
internal static class ContactReceivers
{
    public static void Tell<T>(Collider collider, ContactHooks hook, T what, Action<ScriptBehaviour, T> call)
    {
        var own = collider.gameObject;
        Tell(own, hook, what, call);
        if (collider.body is { } body && !ReferenceEquals(body.gameObject, own))
        {
            Tell(body.gameObject, hook, what, call);
        }
    }

    private static void Tell<T>(GameObject target, ContactHooks hook, T what, Action<ScriptBehaviour, T> call)
    {
        // Indexed, since the behaviours may add and remove components.
        for (var i = 0; i < target.components.Count; i++)
        {
            if (target.components[i] is ScriptBehaviour { isActiveAndEnabled: true } script && (script.contactHooks & hook) != 0)
            {
                Guard.Call(call, script, what, script);
            }
        }
    }
}
