using Client.Data;
using Client.Maps;
using EngineApi.EventSystems;

namespace Client.Cameras;

/// <summary>For those who have died in a wide level. A touch takes the view out of the hands of the automatic one.</summary>
public sealed class Team1CameraSlider : SliderCamera
{
    protected override float SpareHeight => 4;

    public void SetEnable(bool isEnable) => enabled = isEnable;

    /// <summary>It stays on its camera when another level comes.</summary>
    protected override void OnEnable() => CheckEdge();

    protected override void Update()
    {
        // There one looks after one's team-mate.
        if (!MatchTicket.Played.HasTeams)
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

    protected override LevelEdges? EdgesOf(Serializable.Map map) => map.map_expansion?.Edges;
}
