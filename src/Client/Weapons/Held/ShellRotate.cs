namespace Client.Weapons;

/// <summary>Makes a spent shell tumble each time it comes out of the pool.</summary>
public sealed class ShellRotate : ScriptBehaviour
{
    private Rigidbody m_pRigidbody = null!;

    protected override void Awake() => m_pRigidbody = GetComponent<Rigidbody>()!;

    protected override void OnEnable() => m_pRigidbody.AddTorque(Vector3.left * (Random.Range(0, 2) == 0 ? 100 : 50), ForceMode.Impulse);

    protected override void OnDisable() => m_pRigidbody.angularVelocity = Vector3.zero;
}
