/*
 * Pulls the body under the mouse towards the pointer with a damped spring. Update reads the mouse
 * and picks or releases the body, FixedUpdate applies the force in step with the physics, and
 * LateUpdate draws the band after things have moved.
 */
namespace Client.Playground;

/// <summary>Drags bodies about with the mouse, as if on a rubber band.</summary>
internal sealed class MouseDrag : ScriptBehaviour
{
    private const float PullForce = 60;

    private Rigidbody? _held;
    private Vector3 _grabPoint;
    private Vector3 _target;
    private LineRenderer _band = null!;

    protected override void Awake()
    {
        _band = gameObject.AddComponent<LineRenderer>();
        _band.startWidth = _band.endWidth = 0.06f;
        _band.startColor = _band.endColor = DemoScene.ParseColor("#2B1B3D");
    }

    protected override void Update()
    {
        var ray = Camera.main!.ScreenPointToRay(Input.mousePosition);
        if (Input.GetMouseButtonDown(0) && Physics.Raycast(ray, out var hit, 20000) && hit.rigidbody != null)
        {
            _held = hit.rigidbody;
            // Kept in the body's own space, so the grip stays on the same spot while the body
            // turns.
            _grabPoint = _held.transform.InverseTransformPoint(hit.point);
        }
        if (!Input.GetMouseButton(0))
        {
            _held = null;
        }
        _target = ray.origin;
    }

    protected override void FixedUpdate()
    {
        if (_held == null)
        {
            return;
        }
        var grabbed = _held.transform.TransformPoint(_grabPoint);
        var offset = _target - grabbed;
        // The target is the origin of the camera's ray, far away in x, so that axis must not pull.
        offset.x = 0;
        // Both terms scale with the mass, so light and heavy bodies accelerate alike: a body at
        // rest 2 units away gets 120. The velocity term damps the swinging.
        _held.AddForceAtPosition(offset * PullForce * _held.mass - _held.velocity * 6 * _held.mass, grabbed);
    }

    protected override void LateUpdate()
    {
        _band.enabled = _held != null;
        if (_held != null)
        {
            var grabbed = _held.transform.TransformPoint(_grabPoint);
            _band.positionCount = 2;
            _band.SetPosition(0, new Vector3(-3, grabbed.y, grabbed.z));
            _band.SetPosition(1, new Vector3(-3, _target.y, _target.z));
        }
    }
}
