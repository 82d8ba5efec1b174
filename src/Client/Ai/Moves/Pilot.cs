using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>
/// Moves a bot's stick and jump button: along ways through the level, no further than to the edge, and in the air to a place where he can land.
/// </summary>
public sealed class Pilot(PlayerRootScript self, ConfigAI.ConfigAIMainfest config)
{
    /// <summary>From the hip to the feet of somebody who stands.</summary>
    private const float HipHeight = 1;

    /// <summary>The level moves, and so does his goal.</summary>
    private const float LookAgain = 0.25f;

    /// <summary>So near an edge nobody stands for long.</summary>
    private const float Brink = 0.4f;

    /// <summary>Seconds for which he slides on when he wants to stop.</summary>
    private const float Slide = 0.2f;
    private const float SlideOnIce = 1;

    /// <summary>So long after he has lost the ground he can still jump.</summary>
    private const float LastChance = 0.18f;

    private readonly List<Move> _way = [];
    private int _stick;
    private bool _jumps;
    private bool _knowsWay;

    /// <summary>He means to leave the ground.</summary>
    private bool _leaves;
    private float _lookedAt = float.NegativeInfinity;
    private float? _landing;
    private float _left;
    private float _attentionEnds;
    private bool _isCareful;

    /// <summary>How far the end of the last way was from its goal.</summary>
    public float Left => _left;

    public bool IsInAir => self.info.timeForPlayerTouchTerrained > LastChance;

    private static Surveyor Survey => Surveyor.Present;

    private float Feet => self.hipRig.position.y - HipHeight;

    /// <summary>Now and then he doesn't look where he steps.</summary>
    private bool IsCareful
    {
        get
        {
            if (Time.time > _attentionEnds)
            {
                _attentionEnds = Time.time + 0.5f;
                _isCareful = Random.value < config.skill.care;
            }
            return _isCareful;
        }
    }

    /// <summary>A new frame: the stick is let go until somebody wants something.</summary>
    public void Begin() => (_stick, _jumps, _knowsWay, _leaves) = (0, false, false, false);

    /// <summary>What was wanted in this frame becomes what his controls say.</summary>
    public void End()
    {
        if (IsInAir)
        {
            SteerFall();
        }
        else if (Refuge() is var refuge and not 0)
        {
            (_stick, _jumps) = (refuge, false);
        }
        else if (!_leaves && (!_knowsWay || self.mSkatingWidget.isOnIce))
        {
            _landing = null;
            if (IsCareful)
            {
                KeepOffEdge();
            }
        }
        self.playerOpt.input = new MoveInput(-_stick, 0, _jumps);
    }

    /// <summary>One step nearer to a place; false when he is there, or can't get any nearer.</summary>
    public bool GoTo(Vector3 place)
    {
        if (IsInAir)
        {
            return true;
        }
        var (z, feet) = (self.hipRig.position.z, Feet);
        if (Time.time - _lookedAt > LookAgain || Next(z, feet) is null)
        {
            if (Survey.Routes.FootholdAt(z, feet) is not { } here || Survey.Routes.FootholdAt(place.z, place.y - HipHeight) is not { } goal)
            {
                return false;
            }
            _lookedAt = Time.time;
            _left = Survey.Routes.Find(here, goal, _way);
        }
        if (Next(z, feet) is not { } move)
        {
            return false;
        }
        _stick = move.Direction;
        _landing = Survey.Chart.PlaceOf(move.To.Column);
        _jumps = move.Gait == Gait.Jump;
        _leaves = _jumps || Math.Abs(move.To.Column - move.From.Column) > 1;
        return _knowsWay = true;
    }

    /// <summary>One step to a side, but not into an abyss.</summary>
    public void Walk(int direction)
    {
        if (direction == 0 || IsInAir || !IsCareful || IsSafe(direction))
        {
            _stick = direction;
        }
    }

    /// <summary>Runs to a side without a way, over walls and gaps; false when that goes no further.</summary>
    /// <param name="goal">Walls behind it are no hindrance.</param>
    public bool Run(int direction, float? goal)
    {
        var scan = RunScan.Look(Survey.Chart, self.hipRig.position, direction, config.runStateConfig, goal);
        if (scan.CanWalk)
        {
            _stick = direction;
            if (scan.CanJump)
            {
                Jump();
            }
            if (!_jumps)
            {
                _stick = 0;
                Walk(direction);
            }
        }
        return _stick != 0;
    }

    /// <summary>A jump the way he goes, if he would come down somewhere.</summary>
    public void Jump()
    {
        var z = self.hipRig.position.z;
        if (IsInAir || Landing.Of(Survey.Chart, Flight.Jump(z, Feet, self.hipRig.velocity.z), z + 3 * _stick) is not { } landing)
        {
            return;
        }
        _landing = Survey.Chart.PlaceOf(landing.Column);
        _jumps = _leaves = true;
    }

    /// <summary>Whether there is ground ahead for as long as it would take him to stop.</summary>
    public bool IsSafe(int direction)
    {
        var chart = Survey.Chart;
        var (z, height) = (self.hipRig.position.z, Feet);
        var speed = Math.Max(0, self.hipRig.velocity.z * direction);
        var last = chart.ColumnAt(z + direction * (0.6f + (self.mSkatingWidget.isOnIce ? SlideOnIce : Slide) * speed));
        for (var column = chart.ColumnAt(z); column != last + direction; column += direction)
        {
            if (chart.GroundBelow(column, height + 0.9f) is not { } ground)
            {
                return false;
            }
            height = ground.Height;
        }
        return true;
    }

    /// <summary>The way out of a place where nobody should be, such as below a beam; 0 for any other place.</summary>
    private int Refuge()
    {
        for (var away = 0f; away < 3; away += LevelChart.ColumnWidth)
        {
            if (HasGround(-away) || HasGround(away))
            {
                return away == 0 ? 0 : HasGround(away) ? 1 : -1;
            }
        }
        return 0;
    }

    /// <summary>Whoever slides towards an edge, or stands on its brink, takes a step back.</summary>
    private void KeepOffEdge()
    {
        var speed = self.hipRig.velocity.z;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var slides = speed * side > 1.5f;
            if ((slides || _stick == side || !HasGround(side * Brink)) && !IsSafe(side) && IsSafe(-side))
            {
                _stick = slides || !HasGround(side * Brink) ? -side : 0;
            }
        }
    }

    private bool HasGround(float away) => Survey.Chart.GroundBelow(Survey.Chart.ColumnAt(self.hipRig.position.z + away), Feet + 0.9f) is not null;

    private Move? Next(float z, float feet)
    {
        var column = Survey.Chart.ColumnAt(z);
        foreach (var move in _way)
        {
            if (move.From.Column == column && Math.Abs(move.From.Height - feet) < 1)
            {
                return move;
            }
        }
        return null;
    }

    /// <summary>He tries to come down where he wanted to, else wherever there is ground, and jumps off walls before he falls past them.</summary>
    private void SteerFall()
    {
        var body = self.hipRig;
        var flight = new Flight(body.position.z, Feet, body.velocity.z, body.velocity.y, self.physics.stand.forceForGravitationalEnergy);
        var landing = BestLanding(flight, _landing ?? flight.Z + 2 * _stick, out var aim);
        _stick = flight.StickTo(landing is null ? NearestGround(flight) : aim);
        var wantsUp = landing is not { } place || place.Height > flight.Y + 0.5f;
        _jumps = wantsUp && self.info.timeVertialTerrain < 0.2f && flight.SpeedY < 2 && IsBelowEdge(flight)
            && (landing is null || Landing.Of(Survey.Chart, Flight.WallJump(flight.Z, flight.Y, _stick), aim) is not null);
    }

    /// <summary>The wall that he touches goes on above him.</summary>
    private bool IsBelowEdge(in Flight flight)
    {
        foreach (var span in Survey.Chart[Survey.Chart.ColumnAt(flight.Z + 0.6f * _stick)])
        {
            if (span.Top > flight.Y + 0.7f && span.Bottom < flight.Y + 1)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Of all places where he could come down the one nearest to where he wants to.</summary>
    private static Foothold? BestLanding(in Flight flight, float wanted, out float aim)
    {
        aim = wanted;
        if (Landing.Of(Survey.Chart, flight, wanted) is { } exact)
        {
            return exact;
        }
        Foothold? best = null;
        for (var away = -6f; away <= 6; away += 1)
        {
            var other = flight.Z + away;
            if ((best is null || Math.Abs(other - wanted) < Math.Abs(aim - wanted)) && Landing.Of(Survey.Chart, flight, other) is { } landing)
            {
                (best, aim) = (landing, other);
            }
        }
        return best;
    }

    private static float NearestGround(in Flight flight)
    {
        var chart = Survey.Chart;
        var here = chart.ColumnAt(flight.Z);
        for (var away = 1; away < chart.Columns; away++)
        {
            foreach (var column in (ReadOnlySpan<int>)[here - away, here + away])
            {
                if (chart.GroundBelow(column, flight.Y + 3) is not null)
                {
                    return chart.PlaceOf(column);
                }
            }
        }
        return flight.Z;
    }
}
