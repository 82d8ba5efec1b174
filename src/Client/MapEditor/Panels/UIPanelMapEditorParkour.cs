using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Moves the borders of races and large maps in steps of the player's choice, and the view over them.</summary>
public sealed class UIPanelMapEditorParkour : EditorPanel
{
    private const float BorderStep = 2;
    private const float ViewStep = 5;

    private float _number = 1;

    protected override void Awake()
    {
        if (Get<InputField>("WidthHeight/InputField") is { } steps)
        {
            steps.onEndEdit!.AddListener(_ => _number = Read(steps, _number));
        }
        OnClick("WidthHeight/btn_width_left", () => Widen(MapBorder.Left));
        OnClick("WidthHeight/btn_width_right", () => Widen(MapBorder.Right));
        OnClick("WidthHeight/btn_height_up", () => Widen(MapBorder.Up));
        OnClick("WidthHeight/btn_height_down", () => Widen(MapBorder.Down));
        OnClick("CameraView/btn_left", () => Look(new Vector3(0, 0, 1)));
        OnClick("CameraView/btn_right", () => Look(new Vector3(0, 0, -1)));
        OnClick("CameraView/btn_up", () => Look(Vector3.up));
        OnClick("CameraView/btn_down", () => Look(Vector3.down));
        OnClick("CameraView/btn_reset", static () => EditorView.ins?.ShowArena());
    }

    /// <summary>With the minus key held it becomes narrower.</summary>
    private void Widen(MapBorder border) => MapBorders.Move(border, BorderStep * (Input.GetKey(KeyCode.Minus) ? -_number : _number));

    private void Look(Vector3 way) => EditorView.ins?.Move(way * (ViewStep * _number));
}
