using Client.Multiplayer;
using Client.Player;

namespace Client.MapObjects;

/// <summary>A beam that each client simulates by itself.</summary>
public sealed class RayMapObjectStandalone : ScriptBehaviour
{
    private const float Reach = 10_000;
    private const float DrawnLength = 30;

    /// <summary>Keeps the beam upright when its parent turns.</summary>
    public bool fixedRotation;

    /// <summary>Draws the beam through all obstacles.</summary>
    public bool ignoreDistance;

    /// <summary>Makes the beam mere decoration: it casts no ray.</summary>
    public bool StaticRayLine;
    public RayLineDirection direction = RayLineDirection.Down;

    /// <summary>The layers that the beam hits.</summary>
    public LayerMask RayLineMaskForDistance;

    private Beam? _beam;

    protected override void Start()
    {
        var sparks = Beam.FindSparks(this);
        if (sparks != null)
        {
            sparks.Play();
        }
        var line = GetComponentInChildren<MapRayLine>();
        _beam = new Beam(transform, line == null ? null : line.transform, sparks)
        {
            TerrainSparksDepth = -5,
            FixedLength = ignoreDistance ? DrawnLength : 0,
            Hit = Kill,
        };
    }

    protected override void LateUpdate()
    {
        if (fixedRotation)
        {
            transform.rotation = Quaternion.identity;
        }
    }

    protected override void FixedUpdate()
    {
        if (!StaticRayLine)
        {
            _beam?.Cast((int)direction, Reach, RayLineMaskForDistance);
        }
    }

    /// <summary>Kills the victim, but not before the level starts: fighters who are still flying to their start points may cross the beam.</summary>
    private static void Kill(TouchedFighter touchedFighter)
    {
        if (!IMatch.IsWaitingForLevel)
        {
            touchedFighter.Hurt(Beam.DeadlyDamage);
        }
    }
}
