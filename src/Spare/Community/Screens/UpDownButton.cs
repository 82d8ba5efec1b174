using EngineApi.EventSystems;

namespace Client.Community;

/// <summary>Tells when a finger comes down on it and when it leaves again.</summary>
public sealed class UpDownButton : ScriptBehaviour, IPointerDownHandler, IPointerUpHandler
{
    private Action? _down;
    private Action? _up;

    public void SetCallback(Action? down, Action? up) => (_down, _up) = (down, up);

    public void OnPointerDown(PointerEventData? eventData) => _down?.Invoke();

    public void OnPointerUp(PointerEventData? eventData) => _up?.Invoke();
}
