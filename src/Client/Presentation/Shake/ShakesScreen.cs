namespace Client.Presentation;

/// <summary>Shakes the screen when the effect that it belongs to begins.</summary>
public sealed class ShakesScreen : ScriptBehaviour
{
    public Vector3 kick = new(0, 4, 0);

    protected override void OnEnable() => ScreenShocker.Shake(kick);
}
