namespace EngineApi;

/// <summary>Sends the events of a collider to the behaviors on its object and on its body's.</summary>
internal static class ContactReceivers
{
    public static void Notify<T>(Collider collider, ContactHooks hook, T argument, Action<ScriptBehaviour, T> call)
    {
        var own = collider.gameObject;
        Notify(own, hook, argument, call);
        if (collider.body is { } body && !ReferenceEquals(body.gameObject, own))
        {
            Notify(body.gameObject, hook, argument, call);
        }
    }

    private static void Notify<T>(GameObject target, ContactHooks hook, T argument, Action<ScriptBehaviour, T> call)
    {
        // Indexed, since the behaviors may add and remove components.
        for (var i = 0; i < target.components.Count; i++)
        {
            if (target.components[i] is ScriptBehaviour { isActiveAndEnabled: true } script && (script.contactHooks & hook) != 0)
            {
                SafeInvoker.Call(call, script, argument, script);
            }
        }
    }
}
