using System.Collections;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Weapons;

namespace Client.MapObjects;

/// <summary>
/// A bomb: once its hit points are used up, a fuse burns, then it explodes. Without hit points, its fuse burns as soon as it is armed.
/// </summary>
public class BombTicker : HittableMapObject
{
    private const int BlastCommand = 1;
    private const int IgniteCommand = 2;

    /// <summary>Hit points.</summary>
    public int CuttentHP;

    /// <summary>Seconds until the bomb is armed; before that, its fuse can't burn.</summary>
    public float startTime = 3;

    /// <summary>How long the fuse burns, in seconds.</summary>
    public float waitForExpolsionTime = 5;

    /// <summary>The effect of the explosion.</summary>
    public GameObject? effectGameObject;

    private bool _isArmed;
    private bool _hasIgnited;
    private bool _hasSentExplosion;
    private float _burnTime;
    private Animator? _fuseAnimator;

    protected virtual bool ShouldBurn => CuttentHP < 1;

    public override void Calculate(int damage, PlayerRootScript? damager, in RaycastHit hit, Vector3 direction) => CuttentHP -= damage;

    protected override void OnAwake()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear;
        // OnStart would be too late: the animator would already have lit the fuse.
        _fuseAnimator = GetComponent<Animator>();
        if (_fuseAnimator != null)
        {
            _fuseAnimator.enabled = false;
        }
    }

    protected override void OnStart() => StartCoroutine(SetCanStart(startTime));

    protected override void FixedUpdate()
    {
        // Waits until the level runs: before that, the other clients would drop the commands and keep the bomb for ever.
        if (!IsActive || !_isArmed || _hasSentExplosion || !ShouldBurn)
        {
            return;
        }
        _burnTime += Time.fixedDeltaTime;
        if (!_hasIgnited)
        {
            _hasIgnited = true;
            SendMapCustomCmd(IgniteCommand);
        }
        if (_burnTime >= waitForExpolsionTime)
        {
            _hasSentExplosion = IsHost;
            SendMapCustomCmd(BlastCommand);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == IgniteCommand)
        {
            // If this client becomes the host, it has to know that the fuse burns.
            CuttentHP = Math.Min(CuttentHP, 0);
            if (_fuseAnimator != null)
            {
                _fuseAnimator.enabled = true;
            }
        }
        else if (cmd == BlastCommand)
        {
            GetComponent<BlastObject>()?.Blast(playEffect: false);
            if (!IMatch.IsOver)
            {
                OneShotEffect.Show(effectGameObject, transform.position, transform.rotation);
            }
            Unregister();
            Destroy(gameObject);
        }
    }

    /// <summary>Arms the bomb after a delay.</summary>
    private IEnumerator SetCanStart(float seconds)
    {
        yield return new WaitForSeconds(seconds);
        _isArmed = true;
    }
}
