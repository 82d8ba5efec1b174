using EngineApi.UI;

namespace Client.Ui;

/// <summary>Also writes the number of its entry.</summary>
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
