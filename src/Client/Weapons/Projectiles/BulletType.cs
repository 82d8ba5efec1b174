namespace Client.Weapons;

/// <summary>What a projectile leaves behind when it ends. The shooter gets the credit for its damage.</summary>
public enum BulletType
{
    /// <summary>The object from its template, for half a minute.</summary>
    None = 0,

    /// <summary>An object that does damage for minutes.</summary>
    BlackHole = 1,

    /// <summary>An object that does damage for a moment.</summary>
    Explosion3 = 2,
}

/// <summary>Where the search for objects between the shooter and the projectile begins.</summary>
public enum RaycastStartType
{
    Self = 0,
    RightHand = 1,
}
