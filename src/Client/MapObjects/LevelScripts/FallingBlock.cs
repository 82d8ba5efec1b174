using System.Collections;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Hangs still until a character touches it, and falls a while later. Each client simulates the fall by itself.</summary>
public abstract class FallingBlock : SyncableMapObject
{
    private const float LandingCheckInterval = 0.5f;
    private const float MaxRestSpeed = 0.3f;

    /// <summary>Played at the touch.</summary>
    public AudioClip? clip;

    /// <summary>Debris, visible from the touch on.</summary>
    public GameObject? bits;

    private bool _isTouched;
    private Rigidbody? _body;

    /// <summary>The delay between the touch and the fall.</summary>
    protected abstract YieldInstruction CreateDelay();

    protected override void OnAwake()
    {
        _body = GetComponent<Rigidbody>();
        SetFalling(false);
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        EdgeBox.DisableCollidersOnTouch(this, collision);
        if (IsHost && !_isTouched && TouchedFighter.TryFind(collision.gameObject, out _))
        {
            SendMapCustomCmd(1);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd == 1)
        {
            _isTouched = true;
            TemporarySurface.SetAboutToVanish(gameObject, true);
            BattleSound.PlayAt(transform.position, clip);
            bits.Alive()?.SetActive(true);
            StartCoroutine(Fall());
        }
    }

    private IEnumerator Fall()
    {
        yield return CreateDelay();
        SetFalling(true);
        do
        {
            yield return new WaitForSeconds(LandingCheckInterval);
        }
        while (_body != null && _body.velocity.magnitude > MaxRestSpeed);
        // Once it lies still, it is a lasting surface.
        TemporarySurface.SetAboutToVanish(gameObject, false);
    }

    private void SetFalling(bool falls)
    {
        if (_body != null)
        {
            (_body.isKinematic, _body.useGravity) = (!falls, falls);
        }
    }
}

/// <summary>Falls after a number of game seconds.</summary>
public sealed class L1_5_Blocks : FallingBlock
{
    public float time = 2;

    protected override YieldInstruction CreateDelay() => new WaitForSeconds(time);
}
