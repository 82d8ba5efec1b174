namespace Client.Weapons;

/// <summary>How long the object stays that a projectile leaves behind, unless the object's template sets a time.</summary>
public enum BulletType
{
    /// <summary>Half a minute.</summary>
    None = 0,

    /// <summary>Three minutes.</summary>
    BlackHole = 1,

    /// <summary>Three seconds.</summary>
    Explosion3 = 2,
}

/// <summary>Where the search for hits begins: at the shot itself, or at the shooter's hand.</summary>
public enum RaycastStartType
{
    Self = 0,
    RightHand = 1,
}
