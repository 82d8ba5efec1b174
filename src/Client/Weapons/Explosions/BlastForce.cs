namespace Client.Weapons;

/// <summary>The force with which an explosion throws objects.</summary>
/// <param name="Push">An impulse, which throws light objects farther.</param>
/// <param name="Speed">A change of speed, which moves light and heavy objects alike.</param>
public readonly record struct BlastForce(Vector3 Center, float Reach, float Push, float Speed)
{
    public void Throw(Rigidbody body)
    {
        body.AddExplosionForce(Push, Center, Reach, upwardsModifier: 1, ForceMode.Impulse);
        body.AddExplosionForce(Speed, Center, Reach, upwardsModifier: 1, ForceMode.VelocityChange);
    }
}
