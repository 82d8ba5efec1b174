using Client.Core;

namespace Client.Player;

/// <summary>A character's name above him, in his colour.</summary>
public sealed class HeadIcon : ScriptBehaviour
{
    /// <summary>Longer ones would cover the neighbours'.</summary>
    private const int MostLetters = 12;

    public TextMesh? myTextName;

    /// <summary>Who has no name gets no plate.</summary>
    public void Show(bool visible)
    {
        var info = GetComponentInParent<PlayerRootScript>(true)!.info;
        gameObject.SetActive(visible && info.base_info_name != "");
        if (visible && myTextName != null)
        {
            var name = WordFilter.GetFilterWord(info.base_info_name) ?? "";
            myTextName.text = name.Length > MostLetters ? name[..(MostLetters - 1)] + "…" : name;
            myTextName.color = info.myColor;
        }
    }
}
