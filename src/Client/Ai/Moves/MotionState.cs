using Client.Player;

namespace Client.Ai;

/// <summary>A bot's current position and movement, as needed for navigation.</summary>
public sealed class MotionState(PlayerRootScript self)
{
    /// <summary>The height of a standing fighter's hip above the feet.</summary>
    public const float HipHeight = 1;

    /// <summary>Seconds after losing the ground in which a fighter can still jump.</summary>
    private const float CoyoteTime = 0.18f;
    private const float MaxHopHeight = 0.6f;

    public Vector3 Hip => self.hipRig.position;

    public float Z => Hip.z;

    public float Feet => Hip.y - HipHeight;

    public float Speed => self.hipRig.velocity.z;

    public int Column => Grid.ColumnAt(Z);

    public bool IsOnIce => self.mSkatingWidget.isOnIce;

    public bool TouchesWall => self.info.timeVertialTerrain < 0.2f;

    /// <summary>Small hops don't count.</summary>
    public bool IsInAir => (self.info.timeForPlayerTouchTerrained > CoyoteTime || IsAboveTrampoline()) && Grid.FindGroundAt(Column, Feet, MaxHopHeight) is null;

    /// <summary>False for a bot that lies on the ground: it has to get up, which it can't while it jumps.</summary>
    public bool IsUpright => self.hipRig.transform.up.y > 0.5f;

    public Flight Flight => new(Z, Feet, Speed, self.hipRig.velocity.y, ExtraGravity: self.physics.stand.forceForGravitationalEnergy);

    private static NavigationGrid Grid => LevelNavigation.Current.Grid;

    /// <summary>Above a trampoline, a bot counts as in the air at once: otherwise it would lose its landing target.</summary>
    private bool IsAboveTrampoline()
    {
        foreach (var span in Grid[Column])
        {
            if (span.BounceSpeed > 0 && span.Top < Feet)
            {
                return true;
            }
        }
        return false;
    }
}
