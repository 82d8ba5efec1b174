using Client.Ai;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>Stands in the hub and takes whatever comes.</summary>
internal sealed class TrainingDummy
{
    private const int Seat = 2;

    private static readonly Vector3 TargetPlayerPos = new(0, 0, -3);
    private static readonly Color s_colour = new Color32(35, 235, 235, 255);

    private PlayerRootScript? _fighter;

    public PlayerRootScript? Fighter => _fighter == null ? null : _fighter;

    public GameObject? Head => Fighter?.transform.Find("Rigidbodies/Head")?.gameObject;

    public void Create()
    {
        _fighter = Fighter ?? Characters.Make(Seat);
        if (_fighter == null)
        {
            return;
        }
        _fighter.gameObject.name += "AI";
        _fighter.transform.position = TargetPlayerPos;
        PlayerRootScript.SetColor(_fighter, s_colour, ConstLayers.Player21, 2);
        _fighter.info.myEffectColor = Color.cyan;
        _fighter.info.Shelter.Hold(_fighter);
        _fighter.FetchComponent<JackstrawAI>();
    }

    public void Remove()
    {
        Object.Destroy(_fighter == null ? null : _fighter.gameObject);
        _fighter = null;
    }
}
