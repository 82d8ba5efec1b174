using Client.Core;

namespace Client.Player;

/// <summary>Holds a whole character still, and puts them somewhere else in the same pose.</summary>
public static class Placement
{
    /// <summary>While the character is held, nothing moves them.</summary>
    public static void Hold(this PlayerRootScript fighter, bool isHeld)
    {
        foreach (var body in fighter.allRigidbodies)
        {
            if (body != null)
            {
                body.isKinematic = isHeld;
            }
        }
        fighter.info.isArriving = true;
        // Their own machine may have said last where they were before and went, and say nothing for long.
        fighter.syncPlayer.SetActive(false);
    }

    /// <summary>Puts the character where their hip is at that place; false, and nothing happens, when there is no such place.</summary>
    public static bool PutHipAt(this PlayerRootScript fighter, Vector3 place)
    {
        var way = place - fighter.hipRig.position;
        if (!way.IsVaild())
        {
            return false;
        }
        foreach (var body in fighter.allRigidbodies)
        {
            if (body != null)
            {
                body.position += way;
            }
        }
        return true;
    }

    /// <summary>Everybody has a layer of their own: their blows and shots leave it out.</summary>
    public static void SetLayer(this PlayerRootScript fighter, int layer)
    {
        fighter.gameObject.layer = layer;
        fighter.info.layer = layer;
        foreach (var part in fighter.GetComponentsInChildren<Collider>(true))
        {
            part.gameObject.layer = layer;
        }
    }
}
