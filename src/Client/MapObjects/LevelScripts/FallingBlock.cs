using System.Collections;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Hangs still until a character touches it, and falls a while later. Each client lets its own fall.</summary>
public abstract class FallingBlock : SyncableMapObject
{
    private const float LandingCheckInterval = 0.5f;
    private const float MaxRestSpeed = 0.3f;

    /// <summary>Played at the touch.</summary>
    public AudioClip? clip;

    /// <summary>What is seen from then on.</summary>
    public GameObject? bits;

    private bool _hasHit;
    private Rigidbody? _body;

    /// <summary>Between the touch and the fall.</summary>
    protected abstract YieldInstruction Delay();

    protected override void OnAwake()
    {
        _body = GetComponent<Rigidbody>();
        SetFalling(false);
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        EdgeBox.DropOnTouch(this, collision);
        if (IsHost && !_hasHit && Victim.Find(collision.gameObject, out _))
        {
            SendMapCustomCmd(1);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == 1)
        {
            _hasHit = true;
            TemporarySurface.SetVanishing(gameObject, true);
            BattleSound.PlayAt(transform.position, clip);
            bits.Alive()?.SetActive(true);
            StartCoroutine(Fall());
        }
    }

    private IEnumerator Fall()
    {
        yield return Delay();
        SetFalling(true);
        do
        {
            yield return new WaitForSeconds(LandingCheckInterval);
        }
        while (_body != null && _body.velocity.magnitude > MaxRestSpeed);
        // Once it lies still, one can stand on it for good.
        TemporarySurface.SetVanishing(gameObject, false);
    }

    private void SetFalling(bool falls)
    {
        if (_body != null)
        {
            (_body.isKinematic, _body.useGravity) = (!falls, falls);
        }
    }
}

/// <summary>Falls after so many seconds of the game.</summary>
public sealed class L1_5_Blocks : FallingBlock
{
    public float time = 2;

    protected override YieldInstruction Delay() => new WaitForSeconds(time);
}
