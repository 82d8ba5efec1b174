namespace EngineApi;

/// <content>
/// Contact events, sent to the behaviors on a collider's object and on its body's object after each physics step. The end is also reported if
/// the other collider was disabled or destroyed.
/// </content>
public partial class ScriptBehaviour
{
    private ContactHooks? _contactHooks;

    internal ContactHooks contactHooks => _contactHooks ??= ContactHookFinder.Find(GetType());

    protected internal virtual void OnCollisionEnter(Collision collision) { }

    /// <summary>Called in every further step in which the colliders touch, unless both are asleep.</summary>
    protected internal virtual void OnCollisionStay(Collision collision) { }

    protected internal virtual void OnCollisionExit(Collision collision) { }

    protected internal virtual void OnTriggerEnter(Collider other) { }

    protected internal virtual void OnTriggerStay(Collider other) { }

    protected internal virtual void OnTriggerExit(Collider other) { }
}
