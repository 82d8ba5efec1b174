/*
 * Turns a beam a little in each frame and casts it at its new angle. Boss3RayLines calls Turn
 * while the beams are on, and Reset when it hides them. The list of fighters already hit lasts
 * from one Reset to the next.
 */
using Client.Player;

namespace Client.MapObjects;

/// <summary>One turning beam of a boss. It hurts each character at most once per attack.</summary>
public sealed class Boss3RayLineTag : ScriptBehaviour
{
    private const float Reach = 10_000;

    public bool DirectionIsLeft = true;

    /// <summary>Degrees a second.</summary>
    public float Speed = 10;
    public int damage = 150;

    /// <summary>The layers that the beam hits.</summary>
    public LayerMask RayLineMaskForDistance = 1;

    private readonly List<PlayerRootScript> _hitFighters = [];
    private Beam? _beam;
    private float _angle;

    public void Turn()
    {
        // At 10 degrees a second, three seconds of turning reach 30 degrees, or -30 to the left.
        _angle += (DirectionIsLeft ? -Speed : Speed) * Time.deltaTime;
        transform.localRotation = Quaternion.Euler(_angle, 0, 0);
        _beam ??= new Beam(transform, GetComponentInChildren<MapRayLine>(true)?.transform, Beam.FindSparks(this)) { Hit = Hurt };
        _beam.Cast(verticalSign: -1, Reach, RayLineMaskForDistance);
    }

    public void Reset()
    {
        _hitFighters.Clear();
        _angle = 0;
        transform.localRotation = Quaternion.identity;
    }

    private void Hurt(TouchedFighter touchedFighter)
    {
        // Each Turn casts again, so without the list a fighter in the beam would be hurt in every
        // frame.
        if (!_hitFighters.Contains(touchedFighter.Fighter))
        {
            _hitFighters.Add(touchedFighter.Fighter);
            touchedFighter.Hurt(damage);
        }
    }
}
