namespace Client.MapEditor;

/// <summary>Swaps the buttons that show and hide the panels on the left and at the top: only the "hide" button is visible while its panel is.</summary>
public sealed class UIPanelShowHide : ScriptBehaviour
{
    public GameObject? _obj_left_hide;
    public GameObject? _obj_left_show;
    public GameObject? _obj_up_hide;
    public GameObject? _obj_up_show;

    public void OnClickShowPanelLeft() => Switch(_obj_left_hide, _obj_left_show);

    public void OnClickHidePanelLeft() => Switch(_obj_left_show, _obj_left_hide);

    public void OnClickShowPanelUp() => Switch(_obj_up_hide, _obj_up_show);

    public void OnClickHidePanelUp() => Switch(_obj_up_show, _obj_up_hide);

    protected override void Start()
    {
        OnClickShowPanelLeft();
        OnClickShowPanelUp();
    }

    private static void Switch(GameObject? on, GameObject? off)
    {
        on?.SetActive(true);
        off?.SetActive(false);
    }
}
