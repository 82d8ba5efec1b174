namespace Client.MapObjects;

/// <summary>On a box at the edge of a level: loose objects that touch it fall through everything from then on.</summary>
public sealed class EdgeBox : ScriptBehaviour
{
    public static void DisableCollidersOnTouch(Component item, Collision collision)
    {
        if (collision.collider.GetComponent<EdgeBox>() != null)
        {
            Array.ForEach(item.GetComponentsInChildren<Collider>(), static own => own.enabled = false);
        }
    }
}

/// <summary>Holds the effect that is shown when the local player's fighter touches something deadly, such as an edge or spikes.</summary>
public sealed class EdgeDieParticle : ScriptBehaviour;

/// <summary>This object's collider stays as it is while its level waits and when it starts.</summary>
public sealed class DontChangeColliderWhenMapStart : ScriptBehaviour;

/// <summary>This object's body stays as it is while its level waits and when it starts.</summary>
public sealed class DontChangeRigidbodyWhenMapStart : ScriptBehaviour;

/// <summary>On a trigger that kills characters on touch.</summary>
public sealed class Kill : ScriptBehaviour;

/// <summary>Holds miscellaneous objects of a scene.</summary>
public sealed class MiscStuff : ScriptBehaviour;
