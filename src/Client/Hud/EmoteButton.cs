using EngineApi.EventSystems;

namespace Client.Hud;

/// <summary>The on-screen button of the emotes: they are offered while a finger holds it, which then slides to one of them.</summary>
public sealed class EmoteButton : ScriptBehaviour, IPointerDownHandler, IPointerUpHandler
{
    public void OnPointerDown(PointerEventData eventData) => FindObjectOfType<EmoteWheel>()?.Hold(eventData);

    public void OnPointerUp(PointerEventData? eventData) => FindObjectOfType<EmoteWheel>()?.Release();

    /// <summary>A hidden button doesn't notice that the finger is lifted.</summary>
    protected override void OnDisable() => FindObjectOfType<EmoteWheel>()?.Release();
}
