using Client.Player;

namespace Client.Ai;

/// <summary>Where a bot is, and how it moves, as far as its feet are concerned.</summary>
public sealed class Stance(PlayerRootScript self)
{
    /// <summary>From the hip to the feet of somebody who stands.</summary>
    public const float HipHeight = 1;

    /// <summary>Seconds after losing the ground in which a fighter can still jump.</summary>
    private const float LastChance = 0.18f;
    private const float Hop = 0.6f;

    public Vector3 Hip => self.hipRig.position;

    public float Z => Hip.z;

    public float Feet => Hip.y - HipHeight;

    public float Speed => self.hipRig.velocity.z;

    public int Column => Chart.ColumnAt(Z);

    public bool IsOnIce => self.mSkatingWidget.isOnIce;

    public bool TouchesWall => self.info.timeVertialTerrain < 0.2f;

    /// <summary>Little hops don't count.</summary>
    public bool IsInAir => (self.info.timeForPlayerTouchTerrained > LastChance || IsThrown()) && Chart.GroundAt(Column, Feet, Hop) is null;

    /// <summary>Who lies gets up, but not while jumping.</summary>
    public bool IsUpright => self.hipRig.transform.up.y > 0.5f;

    public Flight Flight => new(Z, Feet, Speed, self.hipRig.velocity.y, self.physics.stand.forceForGravitationalEnergy);

    private static LevelChart Chart => Surveyor.Present.Chart;

    /// <summary>Above a trampoline nobody stands, however lately they have touched it: they would forget where they fly.</summary>
    private bool IsThrown()
    {
        foreach (var span in Chart[Column])
        {
            if (span.Bounce > 0 && span.Top < Feet)
            {
                return true;
            }
        }
        return false;
    }
}
