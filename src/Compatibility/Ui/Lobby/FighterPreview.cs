using Client.Data;
using Client.Player;

namespace Client.Ui;

/// <summary>A developer's button: every click shows the next fighter, ready to be played.</summary>
public abstract class FighterPreview : ScriptBehaviour
{
    private GameObject? _obj;
    private int _nextIndex;

    public GameObject[] PerfabToLoad { get; set; } = [];

    /// <summary>Zero leaves the fighters at the position in their templates.</summary>
    public Vector3 pos { get; set; }

    public void OnClick()
    {
        if (PerfabToLoad.Length == 0)
        {
            return;
        }
        Destroy(_obj);
        _obj = Instantiate(PerfabToLoad[_nextIndex++ % PerfabToLoad.Length]);
        if (pos != Vector3.zero)
        {
            _obj.transform.position = pos;
        }
        _obj.SetActive(true);
        var fighter = _obj.GetComponent<PlayerRootScript>()!;
        fighter.SetLayer(ConstLayers.Player20);
        PlayerRootScript.SetColor(fighter, StaticData.colorId, ConstLayers.Player20);
        fighter.SetHasControl();
        AdjustLook(_obj);
    }

    protected virtual void AdjustLook(GameObject shown)
    {
    }
}

/// <summary>Hides the head, torso and limbs of each fighter.</summary>
public sealed class btn_showskin : FighterPreview
{
    protected override void AdjustLook(GameObject shown) => shown.transform.Find("LineRenderers")?.gameObject.SetActive(false);
}

public sealed class btn_showSkin2 : FighterPreview;
