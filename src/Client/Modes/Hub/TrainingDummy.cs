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

    private PlayerRootScript? _who;

    public PlayerRootScript? Who => _who == null ? null : _who;

    public GameObject? Head => Who?.transform.Find("Rigidbodies/Head")?.gameObject;

    public void Create()
    {
        _who = Who ?? Characters.Make(Seat);
        if (_who == null)
        {
            return;
        }
        _who.gameObject.name += "AI";
        _who.transform.position = TargetPlayerPos;
        PlayerRootScript.SetColor(_who, s_colour, ConstLayers.Player21, 2);
        _who.info.myEffectColor = Color.cyan;
        _who.info.CanTakeDamage = false;
        _who.FetchComponent<JackstrawAI>();
    }

    public void Remove()
    {
        Object.Destroy(_who == null ? null : _who.gameObject);
        _who = null;
    }
}
