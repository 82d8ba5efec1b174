namespace Client.Weapons;

/// <summary>How a blast throws things.</summary>
/// <param name="Push">Throws light things farther.</param>
/// <param name="Speed">Moves light and heavy ones alike.</param>
public readonly record struct Blow(Vector3 From, float Reach, float Push, float Speed)
{
    public void Throw(Rigidbody body)
    {
        body.AddExplosionForce(Push, From, Reach, 1, ForceMode.Impulse);
        body.AddExplosionForce(Speed, From, Reach, 1, ForceMode.VelocityChange);
    }
}
