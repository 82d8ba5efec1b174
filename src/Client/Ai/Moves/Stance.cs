using Client.Player;

namespace Client.Ai;

/// <summary>A bot's position and movement, as needed to find its way.</summary>
public sealed class Stance(PlayerRootScript self)
{
    /// <summary>From the hip to the feet of somebody who stands.</summary>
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

    /// <summary>Little hops don't count.</summary>
    public bool IsInAir => (self.info.timeForPlayerTouchTerrained > CoyoteTime || IsAboveTrampoline()) && Grid.FindGroundAt(Column, Feet, MaxHopHeight) is null;

    /// <summary>False for a bot that lies: it has to get up, which it can't while it jumps.</summary>
    public bool IsUpright => self.hipRig.transform.up.y > 0.5f;

    public Flight Flight => new(Z, Feet, Speed, self.hipRig.velocity.y, self.physics.stand.forceForGravitationalEnergy);

    private static NavigationGrid Grid => LevelNavigation.Current.Grid;

    /// <summary>True above a trampoline, however lately the bot has touched it: otherwise it would forget where it is flying.</summary>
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
