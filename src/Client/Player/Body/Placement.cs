using Client.Core;

namespace Client.Player;

/// <summary>Holds a whole character still, and puts him somewhere else as he is.</summary>
public static class Placement
{
    /// <summary>While he is held, nothing moves him.</summary>
    public static void Hold(this PlayerRootScript who, bool isHeld)
    {
        foreach (var body in who.allRigidbodies)
        {
            if (body != null)
            {
                body.isKinematic = isHeld;
            }
        }
    }

    /// <summary>Puts him where his hip is at that place; false, and nothing happens, when it is none.</summary>
    public static bool PutHipAt(this PlayerRootScript who, Vector3 place)
    {
        var way = place - who.hipRig.position;
        if (!way.IsVaild())
        {
            return false;
        }
        foreach (var body in who.allRigidbodies)
        {
            if (body != null)
            {
                body.position += way;
            }
        }
        return true;
    }

    /// <summary>Everybody has a layer of his own: his blows and shots leave it out.</summary>
    public static void SetLayer(this PlayerRootScript who, int layer)
    {
        who.gameObject.layer = layer;
        who.info.layer = layer;
        foreach (var part in who.GetComponentsInChildren<Collider>(true))
        {
            part.gameObject.layer = layer;
        }
    }
}
