using System.Collections;
using Client.Match;

namespace Client.MapObjects;

/// <summary>Turns steadily in the plane of the level.</summary>
public sealed class AddTransformRotation : ScriptBehaviour
{
    /// <summary>Degrees a second.</summary>
    public float speed;

    /// <summary>Only the machine that is the host at the start turns it, three seconds later.</summary>
    public bool NeedHost;

    private bool _canMove;
    private float _ro;

    protected override void Start()
    {
        _ro = transform.eulerAngles.z;
        _canMove = !NeedHost;
        if (NeedHost && IBattleLink.Live.IsHost)
        {
            StartCoroutine(BeginLater());
        }
    }

    protected override void FixedUpdate()
    {
        if (_canMove && (!NeedHost || IBattleLink.Live.IsHost))
        {
            _ro += Time.fixedDeltaTime * speed;
            transform.rotation = LevelPlane.Turned(_ro);
        }
    }

    private IEnumerator BeginLater()
    {
        yield return new WaitForSeconds(3);
        _canMove = true;
    }
}
