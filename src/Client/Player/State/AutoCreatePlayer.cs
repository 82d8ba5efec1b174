using Client.Core;
using Client.Data;

namespace Client.Player;

/// <summary>Creates a character in a scene without a room, and a new one after each death, which is shown in slow motion.</summary>
public sealed class AutoCreatePlayer : ScriptBehaviour
{
    private const float SlowMotion = 0.3f;

    /// <summary>In game time, which is slowed as well.</summary>
    private const float SlowMotionSeconds = 0.5f;

    private PlayerInfo? _info;
    private float _sinceDeath;

    /// <summary>Where the player appears; zero keeps the position of the template.</summary>
    public Vector3 pos;

    [NotCloned]
    public GameObject? CurrentPlayer;

    /// <summary>Creates a new character unless there is one, and gives the local player control of it.</summary>
    public void Revive()
    {
        if (CurrentPlayer == null)
        {
            ResourcesMgr.EnsureLoaders();
            CurrentPlayer = MiscLoader.ins?.LoadAndInstantiate<GameObject>("Game/Character", ConstData.CHARACTER_PATH, null, true);
        }
        if (CurrentPlayer == null)
        {
            return;
        }
        if (pos != Vector3.zero)
        {
            CurrentPlayer.transform.position = pos;
        }
        CurrentPlayer.SetActive(true);
        var fighter = CurrentPlayer.GetComponent<PlayerRootScript>()!;
        _info = fighter.info;
        // Outside of matches, this is the layer of the local player.
        fighter.SetLayer(ConstLayers.Player20);
        fighter.SetHasControl();
        SetCurrentPlayerJointRendererVisible(StaticData.JointRenderVisibleVue);
    }

    /// <summary>Shows only the limbs whose bits are set.</summary>
    public void SetCurrentPlayerJointRendererVisible(short mask)
    {
        if (CurrentPlayer != null)
        {
            CurrentPlayer.GetComponent<PlayerRootScript>()!.SetJointRendererVisible(mask);
        }
    }

    protected override void Start() => Revive();

    protected override void OnDestroy() => GameSpeed.Release(this);

    protected override void Update()
    {
        if (_info == null || !_info.isNotAlive)
        {
            return;
        }
        GameSpeed.Hold(this, SlowMotion);
        _sinceDeath += Time.deltaTime;
        if (_sinceDeath > SlowMotionSeconds)
        {
            GameSpeed.Release(this);
            _sinceDeath = 0;
            DestroyImmediate(CurrentPlayer);
            CurrentPlayer = null;
            Revive();
        }
    }
}
