using Client.Data;
using Client.Multiplayer;
using Client.Player;

namespace Client.MapObjects;

/// <summary>A checkpoint: fighters respawn at the last one that they have touched. The local player's is lit.</summary>
public class SyncMapObjectParkourRevivePoint : SyncableMapObject
{
    private static readonly List<SyncMapObjectParkourRevivePoint> s_all = [];

    /// <summary>Raised when the local player has reached one.</summary>
    public static event Action? Reached;

    /// <summary>The part that lights up.</summary>
    private GameObject? _light;

    /// <summary>The checkpoint with this id, or null.</summary>
    public static SyncMapObjectParkourRevivePoint? Find(int id) => s_all.Find(point => point.id == id);

    /// <summary>Switches its light on or off.</summary>
    public void SetActive(bool active)
    {
        if (_light == null)
        {
            return;
        }
        if (active && !_light.activeSelf && GetComponent<AudioSource>() is { } sound)
        {
            sound.Play();
        }
        _light.SetActive(active);
    }

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd;

    protected override void OnStart()
    {
        s_all.Add(this);
        _light = transform.childCount > 0 ? transform.GetChild(0).gameObject : null;
        SetActive(false);
    }

    protected override void OnDestroy() => s_all.Remove(this);

    protected override void OnTriggerEnter(Collider other)
    {
        if (MatchSetup.Running?.RaceRules is not { EnableRevivePoint: false } && IsHost
            && TouchedFighter.TryFind(other.gameObject, out var touched) && !touched.Fighter.info.isNotAlive)
        {
            SendMapCustomCmd(touched.Fighter.info.id_in_room);
        }
    }

    /// <param name="cmd">The <c>id_in_room</c> of the fighter who has touched it.</param>
    protected override void OnSyncMapCustomCmd(int cmd)
    {
        foreach (var fighter in FindObjectsOfType<PlayerRootScript>())
        {
            var info = fighter.info;
            if (info.id_in_room != cmd || IBattleConnection.Live.IsNetwork && info.isNotAlive)
            {
                continue;
            }
            if (PlayerRootScript.IsSelf(fighter))
            {
                Activate(info.parkour_revive_point_id);
            }
            info.parkour_revive_point_id = id;
        }
    }

    private void Activate(int previousId)
    {
        if (Find(previousId) is { } old && !ReferenceEquals(old, this))
        {
            old.SetActive(false);
        }
        SetActive(true);
        SafeInvoker.CallAll(Reached);
    }
}
