namespace Client.Weapons;

/// <summary>Makes a spent shell tumble each time it comes out of the pool.</summary>
public sealed class ShellRotate : ScriptBehaviour
{
    private Rigidbody _rigidbody = null!;

    protected override void Awake() => _rigidbody = GetComponent<Rigidbody>()!;

    protected override void OnEnable() => _rigidbody.AddTorque(Vector3.left * (Random.Range(0, 2) == 0 ? 100 : 50), ForceMode.Impulse);

    protected override void OnDisable() => _rigidbody.angularVelocity = Vector3.zero;
}
