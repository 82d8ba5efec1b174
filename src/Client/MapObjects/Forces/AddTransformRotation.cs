using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>Turns steadily in the plane of the level.</summary>
public sealed class AddTransformRotation : ScriptBehaviour
{
    private const float HostStartDelay = 3;

    /// <summary>Degrees a second.</summary>
    public float speed;

    /// <summary>Only the host turns the object, beginning three seconds after the start or after a change of host.</summary>
    public bool NeedHost;

    private float _remainingDelay;
    private float _angle;

    protected override void Start() => Restart();

    protected override void FixedUpdate()
    {
        if (NeedHost && !IBattleConnection.Live.IsHost)
        {
            Restart();
        }
        else if (_remainingDelay > 0)
        {
            _remainingDelay -= Time.fixedDeltaTime;
        }
        else
        {
            _angle = (_angle + Time.fixedDeltaTime * speed) % 360;
            transform.rotation = LevelPlane.GetRotation(_angle);
        }
    }

    private void Restart() => (_remainingDelay, _angle) = (NeedHost ? HostStartDelay : 0, transform.eulerAngles.z);
}
