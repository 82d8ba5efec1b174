using Client.Core;
using Client.Data;

namespace Client.Ui;

/// <summary>Puts the on-screen controls below all panels for as long as its scene lasts.</summary>
public sealed class BattleControls : ScriptBehaviour
{
    private GameObject? _controls;

    protected override void Start()
    {
        _controls = Template.Load("UI/Controls/controls.template").Instantiate(UIMgr.Ensure().transform.Find("Root/Displays"));
        Utils.ChangeLayer(_controls.transform, ConstLayers.UI);
    }

    protected override void OnDestroy() => Destroy(_controls);
}
