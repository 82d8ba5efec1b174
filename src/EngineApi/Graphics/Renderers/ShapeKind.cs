namespace EngineApi;

public enum ShapeKind
{
    Box,
    Sphere,

    /// <summary>Stands upright.</summary>
    Capsule,
    Cylinder,
    Cone,

    /// <summary>An outline in the plane of the side view, with a thickness along x: signs, stars, slopes.</summary>
    Cutout,

    /// <summary>A profile rotated around the vertical axis: helmets, collars, cannon barrels.</summary>
    Turned,
}
