using System.Collections;
using Client.Core;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A line of text in a scene, which can vanish by itself.</summary>
public sealed class UITips : SceneSingleton<UITips>
{
    public Text? txt_info { get; set; }

    public Image? img_bg { get; set; }

    /// <summary>Set when <see cref="Ticker"/> has ended.</summary>
    [NotCloned]
    public bool hasCall { get; set; }

    public VoidFuncVoid? cb { get; set; }

    public void ShowTips(string msg) => UIPopMsg.Show(msg);

    /// <summary>Does nothing: the messages of <see cref="ShowTips"/> disappear by themselves.</summary>
    public void Hide()
    {
    }

    /// <summary>A coroutine that waits some seconds, then calls back and clears the line.</summary>
    public IEnumerator Ticker(float seconds)
    {
        yield return new WaitForSeconds(seconds);
        cb?.Invoke();
        if (txt_info != null)
        {
            txt_info.text = "";
        }
        if (img_bg != null)
        {
            img_bg.gameObject.SetActive(false);
        }
        hasCall = true;
        cb = null;
    }
}
