using Client.Presentation;

namespace Client.Playground;

/// <summary>The basics of playground scenes: a camera as in battles, light, a floor, and shapes.</summary>
internal static class DemoScene
{
    public static readonly Color GroundColor = ParseColor("#8E6FD1");

    /// <summary>Colors that are easy to tell apart.</summary>
    public static readonly Color[] Colors =
        [.. "#FF5D73 #4DA3FF #5BD65B #FFC53D #B06BFF #FF9440 #2EC4B6 #FF8AD0 #A8B4C8 #8B5E3C".Split(' ').Select(ParseColor)];

    /// <summary>
    /// Creates a camera, light and a floor, whose top is at y = 0. Half the height of the view is <paramref name="viewSize"/>; a width of 0 omits the floor.
    /// </summary>
    public static Camera Open(float viewSize = 7, float floorWidth = 40)
    {
        var camera = PlaygroundCamera.Create();
        camera.orthographicSize = viewSize;
        camera.transform.position += new Vector3(0, viewSize - 1.5f, 0);
        new GameObject("Light").AddComponent<Light>().transform.rotation = Quaternion.LookRotation(new Vector3(1, -1.4f, -0.6f));
        if (floorWidth > 0)
        {
            CreateBlock("Floor", new Vector3(0, -1, 0), new Vector3(6, 2, floorWidth), GroundColor);
        }
        return camera;
    }

    /// <summary>Lets hits and shots shake the view. To move the camera, move the returned object.</summary>
    public static GameObject AddCameraShake(Camera camera)
    {
        var body = new GameObject("Shake").AddComponent<Rigidbody>();
        (body.useGravity, body.canSleep) = (false, false);
        body.gameObject.AddComponent<ScreenShocker>();
        var holder = new GameObject("View") { transform = { position = camera.transform.position, rotation = camera.transform.rotation } };
        camera.transform.SetParent(holder.transform, true);
        camera.gameObject.AddComponent<ShakenView>();
        return holder;
    }

    /// <summary>A static object.</summary>
    public static GameObject CreateBlock(string name, Vector3 center, Vector3 size, Color color)
    {
        var created = CreateShape(PrimitiveType.Cube, name, center, size, color);
        created.isStatic = true;
        created.GetComponent<ShapeRenderer>()!.outlineWidth = 0;
        return created;
    }

    /// <summary>An object that falls, rolls and can be dragged.</summary>
    public static Rigidbody CreateBody(PrimitiveType type, Vector3 center, Vector3 size, Color color, float mass = 5)
    {
        var body = CreateShape(type, type.ToString(), center, size, color).AddComponent<Rigidbody>();
        body.mass = mass;
        return body;
    }

    public static Color ParseColor(string text) => ColorUtility.TryParseHtmlString(text, out var color) ? color : Color.magenta;

    private static GameObject CreateShape(PrimitiveType type, string name, Vector3 center, Vector3 size, Color color)
    {
        var created = GameObject.CreatePrimitive(type);
        created.name = name;
        created.transform.position = center;
        var shape = created.GetComponent<ShapeRenderer>()!;
        shape.size = Vector3.Scale(shape.size, size);
        shape.color = color;
        shape.outlineWidth = 2.5f;
        switch (created.GetComponent<Collider>())
        {
            case BoxCollider box:
                box.size = shape.size;
                break;
            case SphereCollider sphere:
                sphere.radius = shape.size.x / 2;
                break;
            case CapsuleCollider capsule:
                capsule.radius = shape.size.x / 2;
                capsule.height = shape.size.y;
                break;
        }
        return created;
    }
}
