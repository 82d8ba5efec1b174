namespace Client.Presentation;

/// <summary>Brings the body that is shaken back to its place, like a spring, and a camera along with it.</summary>
public sealed class Shaker : ScriptBehaviour
{
    private const float Stiffness = 900;
    private const float Damping = 24;

    private Rigidbody _body = null!;
    private Vector3 _rest;

    /// <summary>Lets a camera that stands still be shaken.</summary>
    public static void Hold(Transform camera)
    {
        var body = new GameObject("Shaker") { transform = { position = camera.position, rotation = camera.rotation } };
        body.AddComponent<Rigidbody>().useGravity = false;
        body.AddComponent<ScreenShocker>();
        body.AddComponent<Shaker>();
        camera.SetParent(body.transform, true);
    }

    protected override void Awake()
    {
        _body = GetComponent<Rigidbody>()!;
        _body.canSleep = false;
        _rest = transform.position;
    }

    protected override void FixedUpdate() => _body.AddForce((_rest - _body.position) * Stiffness - _body.velocity * Damping, ForceMode.Acceleration);
}
