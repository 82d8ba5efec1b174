using EngineApi.UI;

namespace Client.Ui;

/// <summary>A cell that also shows its index.</summary>
public class LItem : RecycleViewItemForLua
{
    public Text? text { get; set; }

    public override void OnViewShow(int index)
    {
        base.OnViewShow(index);
        if (text != null)
        {
            text.text = index.ToString();
        }
        Fit();
    }
}
