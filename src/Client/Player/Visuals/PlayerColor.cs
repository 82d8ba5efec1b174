using Client.Data;

namespace Client.Player;

/// <summary>Paints a character in its player's color a moment after its creation, when its player is known.</summary>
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
