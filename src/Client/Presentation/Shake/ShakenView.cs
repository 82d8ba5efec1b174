namespace Client.Presentation;

/// <summary>Lets a camera that follows something be shaken too.</summary>
[ExecutionOrder(100)]
public sealed class ShakenView : ScriptBehaviour
{
    protected override void LateUpdate() => transform.position += ScreenShocker.Offset;
}
