/*
 * Recasts 72 rays and one sphere from the lamp in every frame and draws how far they get. Awake
 * creates the lines, the ball and eight moving obstacles once; Update then moves the lamp and the
 * obstacles, casts, and redraws the same lines through Draw. The component sits on the lamp, so
 * its transform is the origin of all casts.
 */
namespace Client.Playground;

/// <summary>Shows physics casts among moving objects: rays in all directions from a lamp, and a sphere cast.</summary>
internal sealed class PhysicsCastGallery : ScriptBehaviour
{
    private const int RayCount = 72;
    private const float RayLength = 30;
    private const float BallRadius = 0.45f;

    private readonly List<LineRenderer> _lines = [];
    private readonly List<Transform> _moving = [];
    private LineRenderer _path = null!;
    private Transform _ball = null!;

    [PlaygroundScene("casts", "Raycasts and a sphere cast among moving objects; the lamp follows the mouse while it is pressed.")]
    private static void Build()
    {
        DemoScene.Open();
        new GameObject("Lamp") { transform = { position = new Vector3(0, 7.3f, 0) } }.AddComponent<PhysicsCastGallery>();
    }

    protected override void Awake()
    {
        for (var i = 0; i < RayCount; i++)
        {
            _lines.Add(CreateLine(0.05f, DemoScene.ParseColor("#FFC53D")));
        }
        _path = CreateLine(0.1f, DemoScene.ParseColor("#FF5D73"));
        // The diameter is twice the cast's radius, so the ball shows the true size of the swept
        // sphere.
        _ball = DemoScene.CreateBody(PrimitiveType.Sphere, Vector3.zero, Vector3.one * BallRadius * 2, DemoScene.ParseColor("#FF5D73")).transform;
        _ball.GetComponent<Rigidbody>()!.isKinematic = true;
        // Without a collider, the ball can't block the rays or the sphere cast that places it.
        _ball.GetComponent<Collider>()!.enabled = false;
        for (var i = 0; i < 8; i++)
        {
            var type = (i % 3) switch { 0 => PrimitiveType.Cube, 1 => PrimitiveType.Sphere, _ => PrimitiveType.Capsule };
            // The obstacles spread from z = 9 to about -9, at base heights of 2, 5.4 and 8.8 in
            // turn.
            var body = DemoScene.CreateBody(type, new Vector3(0, 2 + i % 3 * 3.4f, 9 - i * 2.57f), Vector3.one, DemoScene.Colors[i]);
            body.isKinematic = true;
            _moving.Add(body.transform);
        }
    }

    protected override void Update()
    {
        if (Input.GetMouseButton(0))
        {
            var mouse = Camera.main!.ScreenPointToRay(Input.mousePosition).origin;
            transform.position = new Vector3(0, mouse.y, mouse.z);
        }
        for (var i = 0; i < _moving.Count; i++)
        {
            var position = _moving[i].position;
            // Uses the same base height as Awake, so change both together. The index shifts the
            // phase, so the obstacles don't bob in unison.
            position.y = 2 + i % 3 * 3.4f + (float)Math.Sin(Time.time + i);
            _moving[i].SetPositionAndRotation(position, Quaternion.AngleAxis((float)(Time.time * 30 % 360) + i * 40, Vector3.right));
        }
        for (var i = 0; i < RayCount; i++)
        {
            // Steps of 360 / 72 = 5 degrees about the x axis, which keeps the rays in the plane
            // the camera sees.
            var direction = Quaternion.AngleAxis(i * 360f / RayCount, Vector3.right) * Vector3.up;
            var isHit = Physics.Raycast(transform.position, direction, out var hit, RayLength);
            // A ray that hits nothing is drawn at its full length.
            Draw(_lines[i], isHit ? hit.point : transform.position + direction * RayLength);
        }
        // Turns by 25 degrees a second, a full circle in 14.4 seconds.
        var ahead = Quaternion.AngleAxis((float)(Time.time * 25 % 360), Vector3.right) * Vector3.up;
        // The distance is how far the sphere's centre travels until it touches something, not the
        // distance to the contact point. Added to the origin below, it puts the ball right against
        // the obstacle.
        var distance = Physics.SphereCast(transform.position, BallRadius, ahead, out var pathHit, RayLength) ? pathHit.distance : RayLength;
        _ball.position = transform.position + ahead * distance;
        Draw(_path, _ball.position);
    }

    private static LineRenderer CreateLine(float width, Color color)
    {
        var line = new GameObject("Line").AddComponent<LineRenderer>();
        line.positionCount = 2;
        line.startWidth = line.endWidth = width;
        line.startColor = line.endColor = color;
        return line;
    }

    private void Draw(LineRenderer line, Vector3 end)
    {
        // In front of the objects, as seen from the side.
        line.SetPosition(0, transform.position + Vector3.left * 3);
        line.SetPosition(1, end + Vector3.left * 3);
    }
}
