/*
 * Passes the touch of a living member of the soul's own team up to the soul, and scales the touch
 * area as the soul shrinks.
 */
using Client.Player;

namespace Client.Modes;

/// <summary>The part of a soul that a living teammate can touch.</summary>
public sealed class EvilSphereCollider : ScriptBehaviour
{
    private Vector3 _fullSize;

    /// <summary>
    /// Scales from the size read in Awake, so repeated calls don't multiply.
    /// </summary>
    public void SetSize(float fraction) => transform.localScale = _fullSize * fraction;

    protected override void Awake() => _fullSize = transform.localScale;

    protected override void OnTriggerEnter(Collider other)
    {
        if (GetComponentInParent<EvilSphere>() is { } soul && other.GetComponentInParent<PlayerRootScript>() is { info.isNotAlive: false } fighter
            && fighter.GetTeamId() == soul.TeamId)
        {
            soul.SetCollisioned();
        }
    }
}
