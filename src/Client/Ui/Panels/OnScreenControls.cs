using Client.Core;
using Client.Data;

namespace Client.Ui;

/// <summary>Adds the on-screen controls and the emotes to the screen, behind all panels, for as long as its scene lasts.</summary>
public sealed class OnScreenControls : ScriptBehaviour
{
    private static readonly string[] s_templates = ["UI/Controls/controls.template", "UI/Controls/emotes.template"];

    private readonly List<GameObject> _controls = [];

    protected override void Start()
    {
        foreach (var template in s_templates)
        {
            var made = Template.Load(template).Instantiate(UIMgr.EnsureInstance().transform.Find("Root/Displays"));
            Utils.ChangeLayer(made.transform, ConstLayers.UI);
            _controls.Add(made);
        }
    }

    protected override void OnDestroy() => _controls.ForEach(static made => Destroy(made));
}
