using System.Collections;
using Client.Player;

namespace Client.MapObjects;

/// <summary>An object that is launched once, when a character first touches it. Each client launches it by itself, with the same speed.</summary>
public sealed class MoveAlongPathWithForceCmd : SyncableMapObject
{
    private const int LaunchCommand = 1;

    /// <summary>Real seconds between a command and the launch, by the command's number.</summary>
    public float[] times = [];

    /// <summary>The speed of the launch, by the command's number.</summary>
    public Vector3[] force = [];

    /// <summary>Played at the launch.</summary>
    public AudioClip? clip;

    private bool _isLaunched;

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        _isLaunched |= cmd == LaunchCommand;
        if (cmd >= 0 && cmd < times.Length && cmd < force.Length)
        {
            StartCoroutine(Run(cmd));
        }
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (!_isLaunched && IsHost && TouchedFighter.TryFind(collision.gameObject, out _))
        {
            SendMapCustomCmd(LaunchCommand);
        }
    }

    private IEnumerator Run(int n)
    {
        yield return new WaitForSecondsRealtime(times[n]);
        if (GetComponent<Rigidbody>() is { } body)
        {
            body.isKinematic = false;
            body.AddForce(force[n], ForceMode.VelocityChange);
            BattleSound.PlayAt(transform.position, clip);
        }
    }
}
