using Client.Presentation;
using Client.Weapons;

namespace Client.MapObjects;

/// <summary>A mine that explodes at the first touch. Only the host detects touches.</summary>
public sealed class TouchBombTicker : SyncableMapObject
{
    private const int BlastCommand = 1;

    /// <summary>The effect of the explosion.</summary>
    public GameObject? effectGameObject;

    private bool _isTouched;

    public override SyncableObjectKind Kind => SyncableObjectKind.Mine;

    protected override void OnCollisionEnter(Collision collision) => _isTouched |= IsHost;

    protected override void FixedUpdate()
    {
        // The other clients drop commands for a level that isn't running there yet, and would keep the mine for ever.
        if (_isTouched && IsActive)
        {
            _isTouched = false;
            SendMapCustomCmd(BlastCommand);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == BlastCommand)
        {
            GetComponent<BlastObject>()?.Blast(false);
            OneShotEffect.Show(effectGameObject, transform.position, transform.rotation);
            Unregister();
            Destroy(gameObject);
        }
    }
}
