using EngineApi.EventSystems;

namespace Client.Ui;

/// <summary>Detects taps on a collider whose object has the same name as this one, unless a screen covers it.</summary>
public sealed class RaycasDetectOnSprite : ScriptBehaviour
{
    /// <summary>The id of the skin on the statue, sent to the scripts with each tap.</summary>
    public int CurrentStatue { get; set; }

    protected override void Update()
    {
        if (Input.touchCount == 0 || Input.GetTouch(0) is not { phase: TouchPhase.Began } touch || EventSystem.current?.FindAt(touch.position) is not null)
        {
            return;
        }
        if (Camera.main is { } camera && Physics.Raycast(camera.ScreenPointToRay(touch.position), out var hit) && hit.collider.gameObject.name == name)
        {
            Base.Events.ins.FireLua("SkinGallery", "ShowSkinGallery", CurrentStatue);
        }
    }
}
