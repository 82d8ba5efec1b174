using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Moves the edges of races and large maps, and the view, by as many steps as the player has entered.</summary>
public sealed class UIPanelMapEditorParkour : EditorPanel
{
    private const float EdgeStep = 2;
    private const float ViewStep = 5;

    private float _stepCount = 1;

    protected override void Awake()
    {
        if (Get<InputField>("WidthHeight/InputField") is { } steps)
        {
            steps.onEndEdit!.AddListener(_ => _stepCount = ReadNumber(steps, _stepCount));
        }
        OnClick("WidthHeight/btn_width_left", () => MoveEdge(LevelEdge.Left));
        OnClick("WidthHeight/btn_width_right", () => MoveEdge(LevelEdge.Right));
        OnClick("WidthHeight/btn_height_up", () => MoveEdge(LevelEdge.Up));
        OnClick("WidthHeight/btn_height_down", () => MoveEdge(LevelEdge.Down));
        OnClick("CameraView/btn_left", () => MoveView(new Vector3(0, 0, 1)));
        OnClick("CameraView/btn_right", () => MoveView(new Vector3(0, 0, -1)));
        OnClick("CameraView/btn_up", () => MoveView(Vector3.up));
        OnClick("CameraView/btn_down", () => MoveView(Vector3.down));
        OnClick("CameraView/btn_reset", static () => EditorView.ins?.ShowArena());
    }

    /// <summary>Moves an edge outwards, or inwards while the minus key is held.</summary>
    private void MoveEdge(LevelEdge edge) => MapResizer.MoveEdge(edge, EdgeStep * (Input.GetKey(KeyCode.Minus) ? -_stepCount : _stepCount));

    private void MoveView(Vector3 direction) => EditorView.ins?.Move(direction * (ViewStep * _stepCount));
}
