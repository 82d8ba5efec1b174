namespace EngineApi;

/// <summary>The lighting of the scene for one frame: the properties of its first <see cref="Light"/>, or the default ones.</summary>
internal readonly record struct Lighting(Vector3 ToLight, Color KeyColor, Color FillColor, Color ShadeColor, bool HasShadows)
{
    public static Lighting FromLights(List<Light> lights)
    {
        if (lights is [var sun, ..])
        {
            return new(-sun.transform.forward, sun.color * sun.intensity, sun.fillColor, sun.shadeColor, sun.shadows);
        }
        return new(Light.defaultDirection, new Color32(255, 242, 220, 255), new Color32(169, 196, 255, 255), new Color(0.7f, 0.6f, 0.77f), true);
    }
}
