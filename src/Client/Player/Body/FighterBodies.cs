using Client.Core;

namespace Client.Player;

/// <summary>Changes all bodies of a character together: freezes them, moves them in the same pose, or sets their layer.</summary>
public static class FighterBodies
{
    /// <summary>Forces don't move the bodies of a frozen character.</summary>
    public static void SetFrozen(this PlayerRootScript fighter, bool isFrozen)
    {
        foreach (var body in fighter.allRigidbodies)
        {
            if (body != null)
            {
                body.isKinematic = isFrozen;
            }
        }
        // When a frozen character is released in the air, the fall doesn't count as a jump.
        fighter.info.isDroppingIn = true;
        // Discards what the character's own client last reported: that may be from before the change, and the next report may take long.
        fighter.syncPlayer.SetActive(false);
    }

    /// <summary>Moves the character so that their hip is at a position. Returns false, and does nothing, if the position isn't valid.</summary>
    public static bool MoveHipTo(this PlayerRootScript fighter, Vector3 position)
    {
        var offset = position - fighter.hipRig.position;
        if (!offset.IsVaild())
        {
            return false;
        }
        foreach (var body in fighter.allRigidbodies)
        {
            if (body != null)
            {
                body.position += offset;
            }
        }
        return true;
    }

    /// <summary>Each fighter of a match has a layer of their own, so that rays that start inside their body can ignore it.</summary>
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
