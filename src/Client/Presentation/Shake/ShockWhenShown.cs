namespace Client.Presentation;

/// <summary>On effects that one should feel: shakes the screen when they begin.</summary>
public sealed class ShockWhenShown : ScriptBehaviour
{
    public Vector3 kick = new(0, 4, 0);

    protected override void OnEnable() => ScreenShocker.Shake(kick);
}
