/*
 * Fills one scene with samples of the renderer's features, placed by hand so that they don't cover
 * each other. Build opens the scene, puts a wall behind everything and calls three helpers: one
 * for shapes, one for particles and a trail, one for a line, letters and a sprite. The samples
 * stand along the z axis at heights that keep the groups apart, and most of the particle samples
 * share the set-up in Effect.
 */
namespace Client.Playground;

/// <summary>Shows most of what the engine can draw in a level side by side, to check changes of the renderer.</summary>
internal static class RenderingGallery
{
    /// <summary>
    /// Flat things such as letters and sprites get this rotation so that they face a view along +x.
    /// </summary>
    private static readonly Quaternion s_cameraRotation = Quaternion.LookRotation(Vector3.right);

    [PlaygroundScene("looks", "All kinds of shapes, sprites, lines, trails, particles and letters side by side.")]
    private static void Build()
    {
        DemoScene.Open(10);
        // Spans x from 3.5 to 4.5, behind the samples, which stand at x = 0 or less.
        var wall = DemoScene.CreateBlock("Wall", new Vector3(4, 9, 0), new Vector3(1, 12, 30), DemoScene.ParseColor("#E8DCF5"));
        wall.GetComponent<ShapeRenderer>()!.rounding = 0.4f;
        BuildShapes();
        BuildEffects();
        BuildLineTextAndSprite();
    }

    private static void BuildShapes()
    {
        // Ten points, 36 degrees apart, alternate between radius 0.5 and 0.25, which gives a star
        // with five tips. Point 0 is the tip at (0, 0.5); point 1 is an inner corner.
        var star = Enumerable.Range(0, 10).Select(i => Quaternion.Euler(0, 0, i * 36) * Vector3.up * (i % 2 == 0 ? 0.5f : 0.25f))
            .Select(point => (Vector2)point).ToList();
        // Only half an outline: it starts on the axis at the bottom, has no negative x, and ends
        // on the axis at the top.
        List<Vector2> bell = [new(0, -0.5f), new(0.5f, -0.5f), new(0.48f, -0.4f), new(0.3f, -0.1f), new(0.25f, 0.2f), new(0.12f, 0.4f), new(0, 0.45f)];
        foreach (var kind in Enum.GetValues<ShapeKind>())
        {
            // The number of the kind chooses both place and colour: kind 0 stands at z = 12, kind
            // 3 at z = 0. A new kind therefore needs an entry in DemoScene.Colors and free space
            // further to the right.
            var i = (int)kind;
            var shape = new GameObject(kind.ToString()).AddComponent<ShapeRenderer>();
            shape.transform.position = new Vector3(0, 1, 12 - i * 4);
            (shape.kind, shape.size, shape.rounding) = (kind, new Vector3(2, kind == ShapeKind.Capsule ? 2.8f : 2, 2), 0.2f);
            (shape.color, shape.outlineWidth) = (DemoScene.Colors[i], 2.5f);
            // Set for every kind, to keep the loop simple to extend: Cutout gets the star, all
            // others the bell.
            shape.points = kind == ShapeKind.Cutout ? star : bell;
        }
        var grass = DemoScene.CreateBlock("Grass", new Vector3(0, 5, -11), new Vector3(3, 1.4f, 7), DemoScene.ParseColor("#5FA76F"))
            .GetComponent<ShapeRenderer>()!;
        (grass.trimHeight, grass.trimColor, grass.rounding) = (0.4f, DemoScene.ParseColor("#A4D96C"), 0.3f);
        // The alpha of 0.35 makes this the transparent sample among the shapes.
        var bubble = DemoScene.CreateBlock("Bubble", new Vector3(-2, 7.5f, -11), Vector3.one * 3, new Color(0.3f, 0.64f, 1, 0.35f))
            .GetComponent<ShapeRenderer>()!;
        bubble.kind = ShapeKind.Sphere;
    }

    private static void BuildEffects()
    {
        var dust = Effect(new Vector3(0, 5, 11), ParticleLook.Ball, DemoScene.ParseColor("#FFF8EC"));
        dust.startSize = new(0.3f, 0.8f);
        dust.startSpeed = new(1, 3);
        dust.shapeAngle = 50;
        dust.outlineWidth = 2;
        var fire = Effect(new Vector3(0, 5, 7), ParticleLook.Glow, DemoScene.ParseColor("#FF7A30"));
        // The last two digits of the second colour are its alpha, so the flames fade to nothing
        // while they turn red.
        fire.colorOverLifetime = Gradient.Parse("0 #FFFFFF, 1 #FF5D7300");
        fire.emissionRate = 50;
        fire.startSize = new(0.7f, 1.4f);
        fire.shapeAngle = 8;
        var confetti = Effect(new Vector3(0, 5, 3), ParticleLook.Cube, DemoScene.Colors[0]);
        confetti.startColor2 = DemoScene.Colors[1];
        confetti.startSpeed = new(5, 8);
        confetti.gravity = 9;
        confetti.rotationSpeed = new(90, 400);
        // With an emission rate of 0, stars come only from the burst of 12 added below.
        var stars = Effect(new Vector3(0, 5, -1), ParticleLook.Star, DemoScene.Colors[3]);
        (stars.emissionRate, stars.startSize, stars.shapeAngle) = (0, 0.6f, 60);
        stars.bursts.Add(new ParticleBurst { count = 12 });
        // Without gravity the ball sinks at a steady 1.5 units a second, so its trail of 2 seconds
        // grows to about 3 units.
        var ball = DemoScene.CreateBody(PrimitiveType.Sphere, new Vector3(0, 14, -5), Vector3.one, DemoScene.Colors[6]);
        (ball.useGravity, ball.velocity) = (false, new Vector3(0, -1.5f, 0));
        var trail = ball.gameObject.AddComponent<TrailRenderer>();
        trail.time = 2;
        trail.startWidth = 0.8f;
        trail.startColor = DemoScene.Colors[6];
        // An alpha of 0 lets the tail of the trail fade out.
        trail.endColor = new Color(0.18f, 0.77f, 0.71f, 0);
    }

    private static void BuildLineTextAndSprite()
    {
        var line = new GameObject("Line").AddComponent<LineRenderer>();
        line.positions = [new(0, 10, 13), new(0, 12, 11), new(0, 10.5f, 9), new(0, 12, 7)];
        line.startWidth = 0.5f;
        line.endWidth = 0.15f;
        line.startColor = DemoScene.Colors[0];
        line.endColor = DemoScene.Colors[3];

        var words = new GameObject("Words").AddComponent<TextMesh>();
        words.transform.SetPositionAndRotation(new Vector3(-1, 13.5f, 0), s_cameraRotation);
        (words.text, words.characterSize, words.color) = ("Tumblecrown\n欢迎来到比赛", 1.5f, DemoScene.Colors[3]);

        var texture = new Texture2D(64, 64);
        for (var i = 0; i < 64 * 64; i++)
        {
            // 31.5 is the middle of pixels 0 to 63. Distances below 26 give the light disc, those
            // up to 31.5 its purple rim, and the corners, about 44.5 away, stay clear.
            var distance = new Vector2(i % 64 - 31.5f, i / 64 - 31.5f).magnitude;
            var color = distance < 26 ? DemoScene.ParseColor("#FFF8EC")
                : distance < 31.5f ? DemoScene.ParseColor("#7B5CFF")
                : Color.clear;
            texture.SetPixel(i % 64, i / 64, color);
        }
        var panel = new GameObject("Panel").AddComponent<SpriteRenderer>();
        panel.transform.SetPositionAndRotation(new Vector3(-1, 9.5f, -1), s_cameraRotation);
        // At 64 pixels per unit the picture is one unit wide. Borders of 31 pixels leave a strip
        // of 64 - 62 = 2 pixels to stretch, so the round corners keep their shape when the panel
        // is drawn at 5 by 2.2.
        panel.sprite = Sprite.Create(texture, new Rect(0, 0, 64, 64), new Vector2(0.5f, 0.5f), 64, Vector4.one * 31);
        (panel.drawMode, panel.size) = (SpriteDrawMode.Sliced, new Vector2(5, 2.2f));
    }

    private static ParticleSystem Effect(Vector3 position, ParticleLook look, Color color)
    {
        var effect = new GameObject(look.ToString()).AddComponent<ParticleSystem>();
        // Turns the effect's forward axis upwards, so that particles rise; shapeAngle then spreads
        // them around the vertical.
        effect.transform.SetPositionAndRotation(position, Quaternion.LookRotation(Vector3.up, Vector3.forward));
        (effect.look, effect.startColor) = (look, color);
        // Particles shrink from full size to nothing over their life, so they don't vanish
        // suddenly.
        effect.sizeOverLifetime = AnimationCurve.Linear(0, 1, 1, 0);
        return effect;
    }
}
