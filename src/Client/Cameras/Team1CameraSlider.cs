using Client.Data;
using Client.Maps;
using EngineApi.EventSystems;

namespace Client.Cameras;

/// <summary>Lets players who only watch a wide level drag the view. A touch also ends the automatic change from one fighter to the next.</summary>
public sealed class Team1CameraSlider : DraggableCamera
{
    protected override float ExtraHeight => 4;

    public void SetEnable(bool isEnable) => enabled = isEnable;

    /// <summary>Reads the edges again, since the component stays on its camera when another level is loaded.</summary>
    protected override void OnEnable() => CheckEdge();

    protected override void Update()
    {
        // In teams the view stays with the teammate.
        if (!MatchSetup.CurrentMode.HasTeams)
        {
            base.Update();
        }
    }

    protected override void OnTouch(Touch touch)
    {
        if (SpectatorView.ins is { NowCameraStatusIsAutomaticChange: true } view
            && EventSystem.current?.IsPointerOverGameObject(touch.fingerId) != true)
        {
            view.StopAutomaticChangeCamera();
        }
    }

    protected override LevelEdges? GetEdges(Serializable.Map map) => map.map_expansion?.Edges;
}
