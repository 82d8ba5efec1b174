/*
 * Keeps a stored flag for each editor step and shows that step's text only while the flag is
 * unset. Start explains the current step and then listens to the editor's change event, so each
 * change runs the same check. A tap or a close request from the popup merely hides the object; the
 * flag was already set when the text appeared.
 */
using Client.Core;
using Client.Data;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Explains each step of the editor once to each player. A tap closes the explanation.</summary>
public sealed class UIEditorGuide : SceneSingleton<UIEditorGuide>
{
    /// <summary>The guide itself, which a tap hides.</summary>
    public GameObject? hide;
    public GameObject? txt_center;
    public GameObject? txt_tip;

    public void OnClickOk() => hide.Alive()?.SetActive(false);

    protected override void Start()
    {
        foreach (var button in hide.Alive()?.GetComponentsInChildren<Button>(true) ?? [])
        {
            button.onClick!.AddListener(OnClickOk);
        }
        if (hide.Alive()?.GetComponent<PopUp>() is { } popUp)
        {
            popUp.onCloseRequested = Close;
        }
        MapEditorMgr.ins.Changed += Explain;
        Explain();
    }

    protected override void OnDestroy()
    {
        MapEditorMgr.ins.Changed -= Explain;
        base.OnDestroy();
    }

    private bool Close()
    {
        OnClickOk();
        return true;
    }

    /// <summary>
    /// Runs on each change, so it must return cheaply when there is nothing new. The key holds the
    /// step's number, so renumbering MapEditorStep would match old flags to the wrong steps.
    /// </summary>
    private void Explain()
    {
        var step = MapEditorMgr.ins.CurrentStep;
        var shownKey = $"editor_guide_{(int)step}";
        if (PreferencesExt.GetBool(shownKey) || hide == null || txt_center == null || txt_tip == null)
        {
            return;
        }
        // Set only after the null checks, so a guide that lacks an object doesn't use up the
        // step's one showing.
        PreferencesExt.SetBool(shownKey, true);
        PreferencesExt.Save();
        var (text, tip) = step switch
        {
            MapEditorStep.SpawnPoint => (
                "教程：你必须设置4个出生点位置，拖动图中1P，2P,3P,4P位置到你想设置的出生点位即可，尽量不要把出生点位设置在比较尴尬的位置哦",
                "点击屏幕开始设置出生点"),
            MapEditorStep.WeaponSpawn => (
                "你可以设置4个枪支掉落点，每个枪支掉落点可以设置0-5把武器掉落（武器掉落时间间隔为10秒）；点击武器掉落点后在底部点击你想要掉落的枪支，按顺序点击1-5把枪即设置完成。",
                "点击屏幕开始设置枪支掉落"),
            _ => (
                "教程：顶部点击“画笔”可以在“画笔”与“橡皮”之间切换。“画笔”为添加组件，“橡皮”为删除组件，“手指”为编辑组件，“网格”为辅助对齐，“撤销”可以协助恢复误操作，“运行”可以试玩关卡。底部为各种类型组件展示待选。",
                "点击屏幕开始关卡设计"),
        };
        LocalizedText.Show(txt_center, text);
        LocalizedText.Show(txt_tip, tip);
        hide.SetActive(true);
    }
}
