using Client.Data;
using Client.Player;

namespace Client.Modes;

/// <summary>Loads the hub when a fighter touches it.</summary>
public sealed class GoGameLogin : ScriptBehaviour
{
    private bool _hasGo;

    protected override void OnCollisionEnter(Collision collision)
    {
        if (!_hasGo && collision.transform.root.GetComponent<PlayerRootScript>() is not null)
        {
            _hasGo = true;
            SceneMgr.LoadLevel("GameLogin");
        }
    }
}
