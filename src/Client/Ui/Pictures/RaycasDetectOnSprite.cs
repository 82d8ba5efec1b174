using EngineApi.EventSystems;

namespace Client.Ui;

/// <summary>Notices a tap on a solid thing of its object's name, if no screen lies over it.</summary>
public sealed class RaycasDetectOnSprite : ScriptBehaviour
{
    private readonly List<RaycastResult> _over = [];

    /// <summary>Told to the scripts with each tap.</summary>
    public int CurrentStatue { get; set; }

    protected override void Update()
    {
        if (Input.touchCount == 0 || Input.GetTouch(0) is not { phase: TouchPhase.Began } touch || IsOverScreen(touch.position))
        {
            return;
        }
        if (Camera.main is { } camera && Physics.Raycast(camera.ScreenPointToRay(touch.position), out var hit) && hit.collider.gameObject.name == name)
        {
            Base.Events.ins.FireLua("SkinGallery", "ShowSkinGallery", CurrentStatue);
        }
    }

    private bool IsOverScreen(Vector2 place)
    {
        if (EventSystem.current is not { } events)
        {
            return false;
        }
        events.RaycastAll(new PointerEventData(events) { position = place, pressPosition = place }, _over);
        return _over.Count > 0;
    }
}
