namespace Client.Presentation;

/// <summary>On a camera whose place its parent decides: shakes it about there.</summary>
public sealed class ShakenView : ScriptBehaviour
{
    protected override void LateUpdate() => transform.localPosition = transform.parent!.InverseTransformVector(ScreenShocker.Offset);
}
