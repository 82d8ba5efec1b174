/*
 * Loads the scene GameLogin at the first collision with an object whose root has a
 * PlayerRootScript; a flag keeps later contacts from loading it again.
 */
using Client.Data;
using Client.Player;

namespace Client.Modes;

/// <summary>Loads the hub when a fighter touches this object.</summary>
public sealed class GoGameLogin : ScriptBehaviour
{
    private bool _isTriggered;

    protected override void OnCollisionEnter(Collision collision)
    {
        if (!_isTriggered && collision.transform.root.GetComponent<PlayerRootScript>() is not null)
        {
            _isTriggered = true;
            SceneMgr.LoadLevel("GameLogin");
        }
    }
}
