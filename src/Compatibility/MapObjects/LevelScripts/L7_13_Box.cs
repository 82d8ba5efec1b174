using System.Collections;

namespace Client.MapObjects;

/// <summary>Slides across the level when its <see cref="L7_13_Reciver"/> sends it, and waits at the other side.</summary>
public sealed class L7_13_Box : SyncableMapObject
{
    /// <summary>The start position.</summary>
    public Vector3 initPos;

    /// <summary>The z at which it stops.</summary>
    public float threshold = 20;
    public float moveSpeed = 1;

    private bool _isSliding;

    /// <summary>On the host, lets it slide again from the start, unless it is still sliding. Other clients follow the host's poses.</summary>
    public void goInitPos()
    {
        if (!_isSliding)
        {
            _isSliding = true;
            transform.position = initPos;
        }
    }

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;

    protected override void FixedUpdate()
    {
        if (IsActive && IsHost && _isSliding)
        {
            transform.position += Vector3.forward * (moveSpeed * Time.fixedDeltaTime);
            _isSliding = transform.position.z < threshold;
        }
    }
}

/// <summary>Picks one of its boxes every five seconds, and sends it on its way unless it is still sliding.</summary>
public sealed class L7_13_Reciver : SyncableMapObject
{
    private const float Interval = 5;
    private const int MaxBoxes = 10;

    /// <summary>The boxes.</summary>
    public GameObject[] viviZoz = [];

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd;

    protected override void OnStart() => StartCoroutine(Dispatch());

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd >= 0 && cmd < viviZoz.Length)
        {
            viviZoz[cmd].GetComponent<L7_13_Box>()?.goInitPos();
        }
    }

    private IEnumerator Dispatch()
    {
        while (true)
        {
            yield return new WaitForSecondsRealtime(Interval);
            if (IsHost)
            {
                SendMapCustomCmd(Random.Range(0, MaxBoxes));
            }
        }
    }
}
