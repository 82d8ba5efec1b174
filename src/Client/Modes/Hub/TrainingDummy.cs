using Client.Ai;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>The training dummy of the hub, which nothing can hurt.</summary>
internal sealed class TrainingDummy
{
    private const int Seat = 2;
    private const int Cyan = 2;

    private static readonly Vector3 s_homePosition = new(0, 0, -3);

    private PlayerRootScript? _fighter;

    public PlayerRootScript? Fighter => _fighter.Alive();

    public GameObject? Head => Fighter?.transform.Find("Rigidbodies/Head")?.gameObject;

    public void Create()
    {
        if (Fighter is null && CharacterFactory.Create(Seat) is { } created)
        {
            created.gameObject.name += "AI";
            _fighter = created;
        }
        if (_fighter == null)
        {
            return;
        }
        _fighter.transform.position = s_homePosition;
        UpdateColor();
        _fighter.info.Invulnerability.Hold(_fighter);
        // Walks home when it has been knocked too far away.
        _fighter.FetchComponent<JackstrawAI>();
    }

    /// <summary>Called in each frame, since the player may choose another color meanwhile.</summary>
    public void UpdateColor()
    {
        if (_fighter != null)
        {
            PlayerRootScript.SetColor(_fighter, StaticData.GetOpponentColor(preferred: Cyan), ConstLayers.Player21);
        }
    }

    public void Remove()
    {
        Object.Destroy(_fighter == null ? null : _fighter.gameObject);
        _fighter = null;
    }
}
