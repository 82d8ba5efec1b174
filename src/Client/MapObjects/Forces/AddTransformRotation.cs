using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>Turns steadily in the plane of the level.</summary>
public sealed class AddTransformRotation : ScriptBehaviour
{
    private const float HostPause = 3;

    /// <summary>Degrees a second.</summary>
    public float speed;

    /// <summary>Only the host turns it, from three seconds after it has started there or become the host.</summary>
    public bool NeedHost;

    private float _wait;
    private float _ro;

    protected override void Start() => Begin();

    protected override void FixedUpdate()
    {
        if (NeedHost && !IBattleConnection.Live.IsHost)
        {
            Begin();
        }
        else if (_wait > 0)
        {
            _wait -= Time.fixedDeltaTime;
        }
        else
        {
            _ro = (_ro + Time.fixedDeltaTime * speed) % 360;
            transform.rotation = LevelPlane.Turned(_ro);
        }
    }

    private void Begin() => (_wait, _ro) = (NeedHost ? HostPause : 0, transform.eulerAngles.z);
}
