namespace Client.Weapons;

/// <summary>The force with which an explosion throws objects.</summary>
/// <param name="Impulse">Throws light objects farther.</param>
/// <param name="VelocityChange">Moves light and heavy objects alike.</param>
public readonly record struct BlastForce(Vector3 Center, float Reach, float Impulse, float VelocityChange)
{
    public void Throw(Rigidbody body)
    {
        body.AddExplosionForce(Impulse, Center, Reach, upwardsModifier: 1, ForceMode.Impulse);
        body.AddExplosionForce(VelocityChange, Center, Reach, upwardsModifier: 1, ForceMode.VelocityChange);
    }
}
