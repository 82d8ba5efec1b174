using Client.Player;

namespace Client.MapObjects;

/// <summary>
/// A ray that kills the first character in its way, unless <see cref="Hit"/> does something milder. It is drawn beyond them, up to the first object,
/// with sparks there.
/// </summary>
internal sealed class Beam(Transform emitter, Transform? line, ParticleSystem? sparks)
{
    public const int DeadlyDamage = 2000;

    private const float MaxDrawnLength = 1000;
    private static readonly Vector3 s_hiddenPosition = new(-5, -3000, -3000);

    public static ParticleSystem? FindSparks(Component emitter) =>
        emitter.GetComponentInChildren<MapRayLineParticle>(true) is { } found ? found.GetComponent<ParticleSystem>() : null;

    /// <summary>The x coordinate of the sparks on terrain; smaller is nearer to the viewer.</summary>
    public float TerrainSparksDepth { get; init; } = -4;

    public float ObjectSparksDepth { get; init; } = -5;

    /// <summary>The drawn length of a beam that hits an object; 0 to draw it up to the object.</summary>
    public float FixedLength { get; init; }

    /// <summary>Called for the first character in the ray, unless an object is in front of them.</summary>
    public Action<TouchedFighter> Hit { get; init; } = static touchedFighter => touchedFighter.Hurt(DeadlyDamage);

    /// <summary>Casts the ray in the emitter's own upward direction (1) or downward (-1).</summary>
    public void Cast(int verticalSign, float reach, LayerMask mask)
    {
        var (start, beamDirection) = (emitter.position + PhysicsCommon.RayOffsetToHitLegs, emitter.up * verticalSign);
        if (Physics.Raycast(start, beamDirection, out var hit, reach, mask) && TouchedFighter.TryFind(hit.transform!.gameObject, out var touchedFighter))
        {
            Hit(touchedFighter);
            // The beam is drawn beyond the victim.
            Physics.Raycast(start, beamDirection, out hit, reach, mask & ~CharacterLayers.Mask);
        }
        if (hit.collider == null)
        {
            Draw(verticalSign, MathF.Min(reach, MaxDrawnLength));
            MoveSparks(s_hiddenPosition);
            return;
        }
        Draw(verticalSign, FixedLength > 0 ? FixedLength : hit.distance);
        var depth = SyncableMapObject.IsTerrainLayer(hit.collider.gameObject.layer) ? TerrainSparksDepth : ObjectSparksDepth;
        MoveSparks(new Vector3(depth, hit.point.y, hit.point.z));
    }

    private void Draw(int verticalSign, float length)
    {
        if (line == null)
        {
            return;
        }
        // The piece that holds the beam may be scaled.
        var (scale, parentScale) = (line.localScale, line.parent == null ? 1 : line.parent.lossyScale.y);
        line.localScale = new Vector3(scale.x, length / parentScale, scale.z);
        line.SetPositionAndRotation(emitter.position + emitter.up * (verticalSign * length / 2), emitter.rotation);
    }

    private void MoveSparks(Vector3 position)
    {
        if (sparks != null)
        {
            sparks.transform.position = position;
        }
    }
}
