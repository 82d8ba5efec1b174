using EngineApi.EventSystems;

namespace Client.Community;

/// <summary>Reports when it is pressed and when it is released.</summary>
public sealed class UpDownButton : ScriptBehaviour, IPointerDownHandler, IPointerUpHandler
{
    private Action? _down;
    private Action? _up;

    public void SetCallback(Action? down, Action? up) => (_down, _up) = (down, up);

    public void OnPointerDown(PointerEventData? eventData) => _down?.Invoke();

    public void OnPointerUp(PointerEventData? eventData) => _up?.Invoke();
}
