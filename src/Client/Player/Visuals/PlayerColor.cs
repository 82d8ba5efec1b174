using Client.Data;

namespace Client.Player;

/// <summary>Paints a new character in its player's color, as soon as it is known who that is.</summary>
public sealed class PlayerColor : ScriptBehaviour
{
    protected override void Start() => StartCoroutine(Paint());

    private System.Collections.IEnumerator Paint()
    {
        yield return new WaitForSeconds(0.05f);
        if (GetComponent<PlayerRootScript>() is not { info: { } info } fighter)
        {
            yield break;
        }
        PlayerRootScript.SetColor(fighter, fighter == PlayerRootScript.self ? StaticData.colorId : info.base_info_colorId, info.layer);
    }
}
