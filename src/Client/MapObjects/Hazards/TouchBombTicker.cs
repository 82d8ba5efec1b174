using Client.Presentation;
using Client.Weapons;

namespace Client.MapObjects;

/// <summary>Blasts at the first touch, on each machine by itself.</summary>
public sealed class TouchBombTicker : ScriptBehaviour
{
    /// <summary>What the blast looks like.</summary>
    public GameObject? effectGameObject;

    private bool _isSpent;

    protected override void OnCollisionEnter(Collision collision)
    {
        if (_isSpent)
        {
            return;
        }
        _isSpent = true;
        GetComponent<BlastObject>()?.Blast(false);
        OneShotEffect.Show(effectGameObject, transform.position, transform.rotation);
        Destroy(gameObject);
    }
}
